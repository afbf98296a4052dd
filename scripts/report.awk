# Reads what test programs wrote and shows only the tests that failed, each with all it said.
FNR == 1                      { said = ""; failedHere = 0 }
/^\[ RUN      \]/             { said = "" }
                              { gsub(/(\.\/)?\.\.\/\.\.\//, ""); said = said $0 "\n" }
/^\[       OK \]/             { ++passed; said = "" }
/^\[  SKIPPED \].* ms\)$/     { ++skipped; said = "" }
/^\[  FAILED  \].* ms\)$/     { ++failed; ++failedHere; print said; said = "" }
/_tests ended with code/ && !failedHere { ++failed; print said }

END {
    printf "%d passed, %d failed%s\n", passed, failed, skipped ? ", " skipped " skipped" : ""
    exit failed || !passed
}
