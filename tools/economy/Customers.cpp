#include "tools/economy/Customers.h"

#include "Classes/Core/CommonUtils.h"
#include "Classes/Economy/IAPUtils.h"
#include "Classes/NetSystem/Connection/HttpDataManager.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Scenes/MainMenu/MainLayer5.h"
#include "Classes/Scenes/SettingLayer.h"
#include "Classes/Start/HostCallbacks.h"
#include "engine/base/Scheduler.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/scene/Director.h"
#include "engine/ui/Widgets.h"
#include "host/desktop/Phone.h"
#include "tools/economy/StorePhone.h"
#include "tools/sessions/Sitting.h"

#include <array>
#include <filesystem>
#include <fstream>
#include <map>
#include <sys/wait.h>
#include <unistd.h>

using namespace engine;

namespace {

const char* const names[] = {"anna", "ben", "chen"};
constexpr int phones = 2, mishaps = 15, purchasesAVisit = 4;
constexpr double apart = 4000;    // seconds between two visits
constexpr unsigned longest = 300; // seconds of a visit

// What happened, a line each: one that is written stays, however the game ends.
void writeDown(const std::string& folder, const std::string& line)
{
    std::ofstream(folder + "/books", std::ios::app) << line << std::endl;
}

std::string phoneOf(const std::string& folder, int number)
{
    return folder + "/phone" + std::to_string(number);
}

class Visit {
public:
    Visit(const std::string& folder, unsigned seed, int number, int phone)
        : folder(folder), phone(phoneOf(folder, phone)),
          game(this->phone, seed * 1000 + unsigned(number), Sitting::noon + number * apart,
               makePhone())
    {
        changePlayer();
    }

    void shop()
    {
        game.line->mishaps = mishaps;
        for (int left = 1 + game.draw(purchasesAVisit); left > 0; --left) {
            // The line may have led him back to the login.
            if (!Sitting::shown<MainLayer5>()) {
                game.startAnew();
                if (!game.reachMenu())
                    continue;
            }
            if (game.draw(6) == 0)
                useCode();
            else
                buy();
            if (game.draw(4) == 0)
                changePlayer();
        }
    }

    // Everybody gets what is his.
    void collect()
    {
        for (const char* name : names) {
            logIn(name);
            game.settle();
            game.startAnew(); // what failed is tried again
            game.settle();
            game.wait(5);
        }
    }

private:
    std::unique_ptr<Host> makePhone()
    {
        auto made = makeStorePhone(
            phone, [this](const std::string& sku) { note("paid", sku); },
            [this](std::function<void()> tell) { report = std::move(tell); });
        auto& host = dynamic_cast<StandInHost&>(*made);
        // The store hears a little later that he has got it, or never if the game ends before.
        host.answer("consumePurchaseCN", [this](const HostArguments& arguments) {
            const std::string product = std::get<std::string>(arguments.at(0));
            // The word is about what it keeps now, not about what he pays before it arrives.
            if (!keepsPurchase(phone, product))
                return HostValue();
            Scheduler::get().schedule({"consumed " + product, 0.5f, 0},
                                      [this, product](float) { forgetPurchase(phone, product); });
            return HostValue();
        });
        host.answer("useRedemptionCode", [this](const auto&) {
            const std::string sku = drawProduct();
            report = [this, sku] {
                note("code", sku);
                StandInHost::fire([sku] { hostCallbacks::RedemptionCodeResult(true, sku); });
            };
            return HostValue();
        });
        return made;
    }

    void note(const std::string& what, const std::string& sku) const
    {
        writeDown(folder,
                  what + " " + std::to_string(HttpDataManager::getUniqueUserId()) + " " + sku);
    }

    // One that brings only what can be counted.
    std::string drawProduct()
    {
        std::vector<std::string> products;
        for (const Itemdata& item : ADSdk::getInstance().getItemData()) {
            const auto& content = IAPUtils::getInstance().getItems(item.id);
            if (!content.empty() && std::ranges::none_of(content, [](auto& each) {
                    return each.kind == IAPItem::equip;
                }))
                products.push_back(item.id);
        }
        return products.at(std::size_t(game.draw(int(products.size()))));
    }

    void logIn(const std::string& name)
    {
        rememberAccount(name);
        game.startAnew();
        game.reachMenu();
    }

    void changePlayer()
    {
        writeDown(folder, "change");
        logIn(names[game.draw(int(std::size(names)))]);
    }

    void buy()
    {
        const std::string sku = drawProduct();
        // The store may still keep the last one. Nothing would tell that from a new one if the game
        // ended now, and he would get one more.
        if (preferences().getString("DeliveredPurchases").find(sku) != std::string::npos)
            return;
        CommonUtils::purchaseSkuWithCallback(sku, {});
        finishAtStore(false);
    }

    void useCode()
    {
        const Ptr<SettingLayer> settings(SettingLayer::create());
        Director::get().getRunningScene()->addChild(settings.get(), 500);
        settings->onClick(nullptr, "RedemptionCode");
        game.wait(1);
        if (!settings->isRunning())
            return;
        Node* panel = findByName(settings.get(), "redmptionCode");
        dynamic_cast<TextField&>(*findByName(panel, "inputText")).setString("GIFT");
        game.tap(findByName(panel, "YES"));
        for (int left = 60; left > 0 && !report; --left)
            game.wait(1);
        if (report)
            finishAtStore(true);
        game.answerPopUps();
        game.startAnew();
        game.reachMenu();
    }

    // He takes his time there, and much may happen meanwhile.
    void finishAtStore(bool isCode)
    {
        game.wait(game.draw(3) ? 0 : game.draw(100) / 10.0);
        // Nobody can hear of a code then, and none knows of it later.
        if (!isCode && game.draw(8) == 0) {
            game.startAnew();
            game.reachMenu();
        }
        if (const auto tell = std::exchange(report, nullptr))
            tell();
        game.turn();
        if (game.draw(3) == 0) {
            writeDown(folder, "kill");
            game.endAfter(game.draw(90) / 60.0);
        }
        game.wait(game.draw(3) ? game.draw(40) / 10.0 : 30);
        game.answerPopUps();
    }

    const std::string folder, phone;
    std::function<void()> report; // of the store, when he comes back from there
    Sitting game;
};

StoreBooks compare(const std::string& folder)
{
    StoreBooks books;
    files().reset();
    files().setPackageRoot(PACKAGE_DIR);
    files().setSearchPaths({"ResourcesV300"});
    IAPUtils::getInstance().initIAP();
    server::Database database(folder + "/server.db",
                              files().fullPath("ResourcesV300/razoruvor.ur"));
    const Json newcomer = database.row("SELECT * FROM design.UserInfo ORDER BY ID LIMIT 1");
    const std::array start = {newcomer["CoinsNum"].asInt(), newcomer["DiamondsNum"].asInt(),
                              newcomer["TicketsNum"].asInt()};
    std::map<int, std::array<int, 3>> paid;

    std::ifstream lines(folder + "/books");
    std::string what, sku;
    while (lines >> what) {
        if (what == "kill" || what == "change") {
            ++(what == "kill" ? books.kills : books.changes);
            continue;
        }
        int account = 0;
        lines >> account >> sku;
        ++(what == "code" ? books.codes : books.purchases);
        for (const IAPItem& item : IAPUtils::getInstance().getItems(sku))
            if (item.kind <= IAPItem::tickets)
                paid[account][std::size_t(item.kind)] += item.amount;
    }
    for (const Json& account : database.rows("SELECT * FROM account")) {
        const int id = account["id"].asInt();
        const char* const columns[] = {"coins", "diamonds", "tickets"};
        for (std::size_t i = 0; i < std::size(columns); ++i) {
            const int has = account[columns[i]].asInt(), should = start[i] + paid[id][i];
            if (has != should)
                books.problem += "player " + std::to_string(id) + " has " + std::to_string(has) +
                                 " " + columns[i] + ", and paid for " + std::to_string(should) +
                                 "\n";
        }
    }
    const int delivered = database.row("SELECT count(*) AS n FROM delivery")["n"].asInt();
    if (delivered != books.purchases + books.codes)
        books.problem += std::to_string(delivered) + " deliveries\n";
    for (int phone = 0; phone < phones; ++phone)
        if (const int kept = countKeptPurchases(phoneOf(folder, phone)))
            books.problem += "the store still keeps " + std::to_string(kept) + "\n";
    return books;
}

// "" unless it ended in a way that no player brings about.
std::string inProcess(const std::function<void()>& work)
{
    const pid_t process = fork();
    if (process == 0) {
        alarm(longest);
        work();
        std::fflush(stdout);
        std::_Exit(0);
    }
    int status = 0;
    waitpid(process, &status, 0);
    if (WIFSIGNALED(status) && WTERMSIG(status) != SIGKILL)
        return "ended by signal " + std::to_string(WTERMSIG(status)) + "\n";
    return WIFEXITED(status) && WEXITSTATUS(status)
               ? "ended with " + std::to_string(WEXITSTATUS(status)) + "\n"
               : "";
}

} // namespace

StoreBooks keepStoreBooks(unsigned seed, int visits)
{
    const std::string folder = std::filesystem::temp_directory_path() /
                               ("store-" + std::to_string(getpid()) + "-" + std::to_string(seed));
    std::filesystem::remove_all(folder);
    for (int phone = 0; phone < phones; ++phone) {
        const std::string own = phoneOf(folder, phone);
        std::filesystem::create_directories(own);
        std::filesystem::create_symlink("../server.db", own + "/server.db");
        std::ofstream(own + "/device-id") << std::string(32, char('0' + phone));
    }
    StoreBooks books;
    std::mt19937 luck(seed);
    for (int number = 0; number < visits + phones && books.problem.empty(); ++number) {
        const bool last = number >= visits;
        const int phone = last ? number - visits : int(luck() % phones);
        books.problem = inProcess([&] {
            Visit visit(folder, seed, number, phone);
            last ? visit.collect() : visit.shop();
        });
    }
    if (books.problem.empty())
        books = compare(folder);
    if (books.problem.empty())
        std::filesystem::remove_all(folder);
    else
        books.problem += "what happened stands in " + folder + "/books";
    return books;
}
