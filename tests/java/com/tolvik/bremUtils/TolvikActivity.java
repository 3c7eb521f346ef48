package com.tolvik.bremUtils;

import java.util.Map;
import java.util.TreeMap;

// A small host for the tests: some methods of the real one, and ways to make it report.
public class TolvikActivity {
    private static final TolvikActivity activity = new TolvikActivity();
    private static String heard = "";

    public static Object getObj() { return activity; }
    public static String heard() { return heard; }
    public static void setSharedPreferencesFileName(String name) { heard = name; }

    public String getPrice(String sku) { return "$" + sku + sku.codePointCount(0, sku.length()); }
    public String getAndroidPackageName() { return "org.example.game"; }
    public String getAndroidId() { return null; }
    public int getOnlinePara(String key) { return -key.length(); }
    public boolean showPauseAd(boolean flag, String page, float x, float y, float w, float h) {
        heard = flag + page + x + y + w + h;
        return true;
    }
    public void sendEventMap(String name, Map<String, String> values) {
        heard = name + new TreeMap<>(values);
    }
    public boolean isNetworkConnected() { throw new IllegalStateException("no network service"); }

    public void playVideoWithPage(String page) throws InterruptedException {
        Thread thread = new Thread(() -> {
            WatchedVedio();
            uploadThirdPartyUserName(page + "\uD83C\uDFF8");
            getLoginResult(null);
            getLoginResult("{\"name\":\"" + page + "\",\"picture\":\"\",\"openId\":\"7\"}");
        });
        thread.start();
        thread.join();
    }

    public static void load(String library) { System.loadLibrary(library); }
    private native void WatchedVedio();
    private native void uploadThirdPartyUserName(String name);
    private native void getLoginResult(String result);
}
