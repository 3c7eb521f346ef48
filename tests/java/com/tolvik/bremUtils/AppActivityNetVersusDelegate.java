package com.tolvik.bremUtils;

// A stand-in for the part of the host that measures the way to the other phone.
public class AppActivityNetVersusDelegate {
    private static final AppActivityNetVersusDelegate instance = new AppActivityNetVersusDelegate();

    public static Object ccjGetActivity() { return instance; }
    public void ccjPingWithIp(String ip, float a, float b, int c) { jccUpdatePing(ip.length()); }
    public void ccjStopPing() {}

    private native void jccUpdatePing(float milliseconds);
}
