# Sourced by ./play and ./test: installs the Debian packages of packages.txt that are missing.
missing=
for package in $(cat "$root/packages.txt"); do
    dpkg-query -W -f='${Status}' "$package" 2>/dev/null | grep -q ' installed$' ||
        missing="$missing $package"
done
if [ -n "$missing" ]; then
    as_root=
    [ "$(id -u)" = 0 ] || as_root=sudo
    echo "Installing:$missing" >&2
    { $as_root apt-get update && DEBIAN_FRONTEND=noninteractive \
        $as_root apt-get install -y --no-install-recommends $missing; } >&2 || {
        echo "These packages are missing and could not be installed:$missing" >&2
        exit 1
    }
fi
