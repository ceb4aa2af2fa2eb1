#!/usr/bin/env bash
# precompile.sh HEADER PCH COMPILER [OPTION...]: begun in the checkout, by Preludes.cmake. PCH.sum gets what the header
# says, PCH.d what it reads.
set -euo pipefail
header=$1 pch=$2
shift 2

sum() { "$@" -I. -E -dD "$header" | sha256sum; }

sum "$@" >"$pch.sum"
"$@" -I"$PWD" -fpch-instantiate-templates -MD -MF "$pch.d" -MQ "$pch" "$PWD/$header" -o "$pch"
# Was a header saved meanwhile? Its objects would reach all checkouts under the name of the old one.
sum "$@" | cmp - "$pch.sum" || { rm -f "$pch"; exit 1; }
