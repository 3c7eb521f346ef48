#pragma once

// How the player's data is made ready at a start, by its version.
class InitDataStrategy_abstract {
public:
    virtual ~InitDataStrategy_abstract() = default;
    // True when the data is of the current version now, and that is to be noted.
    virtual bool doSomething() = 0;
};

// There is no save yet.
class InitDataStrategy_newUser : public InitDataStrategy_abstract {
public:
    bool doSomething() override;
};

// The save is of an older version.
class InitDataStrategy_upgrade : public InitDataStrategy_abstract {
public:
    bool doSomething() override;
};

// The save can be used as it is.
class InitDataStrategy_openDatabase : public InitDataStrategy_abstract {
public:
    bool doSomething() override;
};
