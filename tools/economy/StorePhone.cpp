#include "tools/economy/StorePhone.h"

#include "Classes/Start/HostCallbacks.h"
#include "engine/files/Files.h"
#include "host/desktop/Options.h"
#include "host/desktop/Phone.h"

#include <algorithm>
#include <filesystem>

using namespace engine;

namespace {
const std::string kept = "store-purchases.";
} // namespace

std::unique_ptr<Host> makeStorePhone(const std::string& folder,
                                     const std::function<void(const std::string&)>& paid,
                                     const std::function<void(std::function<void()>)>& report)
{
    Options options;
    options.data = folder;
    options.grants = true;
    std::unique_ptr<Host> phone = makePhone(
        options, [] {}, [](const std::string&) {});
    auto& host = dynamic_cast<StandInHost&>(*phone);
    host.answer("buyStuff", [=](const HostArguments& arguments) {
        std::string product = std::get<std::string>(arguments.at(1));
        // No store sells again what it still keeps.
        if (keepsPurchase(folder, product)) {
            product.clear();
        } else {
            files().write(folder + "/" + kept + product, "paid");
            paid(product);
        }
        const auto tell = [product] {
            StandInHost::fire([product] { hostCallbacks::SendStuff(product, false); });
        };
        report ? report(tell) : tell();
        return HostValue();
    });
    return phone;
}

int countKeptPurchases(const std::string& folder)
{
    return int(
        std::ranges::count_if(std::filesystem::directory_iterator(folder), [](const auto& entry) {
            return entry.path().filename().string().starts_with(kept);
        }));
}

bool keepsPurchase(const std::string& folder, const std::string& product)
{
    return files().exists(folder + "/" + kept + product);
}

void forgetPurchase(const std::string& folder, const std::string& product)
{
    std::filesystem::remove(folder + "/" + kept + product);
}
