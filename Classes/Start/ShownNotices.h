#pragma once

// Joins each of the account's notices with the screen that shows it: see Core/Notices.h. Before the
// first login; again does no harm.
void showNotices();
