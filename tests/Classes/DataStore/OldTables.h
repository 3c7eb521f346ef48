#pragma once

// Of version 212: one table for the player, one for all that he could own.
inline const char* const oldTables = R"(
    CREATE TABLE playerBase (name text, hairColor text, bodyColor text, male int, headwear text,
        skill text, shirt text, socks text, racket text, pants text, shoe text,
        technic int, endurance int, agility int, points int, rank int);
    INSERT INTO playerBase VALUES ('O''Lin', 'orange', 'black', 1, 'SANTA',
        '', '', '', 'Woody', '', '', 3, 2, 4, 25, 180);
    CREATE TABLE equip (name text, type text, owned int, locked int, unlockType text, price int);
    INSERT INTO equip VALUES ('SANTA', 'Body', 1, 0, '', 0), ('NewYear', 'Body', 1, 0, '', 0),
        ('Cap', 'Body', 1, 0, '', 0), ('Woody', 'Racket', 1, 0, '', 0),
        ('Lost''); DROP TABLE UserInfo; --', 'Racket', 1, 0, '', 0), ('Dragon', 'Racket', 0, 1, '', 9);
    CREATE TABLE task (taskId int, taskLevel int, curNum int, allFinished int);
    INSERT INTO task VALUES (3, 2, 7, 0), (14, 5, 99, 1);
)";
