#pragma once

// Ends all that belongs to the account that played, so that the next login starts anew. What is
// stored on the phone stays.
class ResetDataUtils {
public:
    static void resetAllData();

private:
    static void resetData_PartA();
    static void resetData_PartB();
};
