# Reads what test programs wrote and shows only the tests that failed, each with all it said.
FNR == 1                      { said = ""; failedHere = isRunning = 0 }
/^\[ RUN      \]/             { said = ""; isRunning = 1 }
                              { gsub(/(\.\/)?\.\.\/\.\.\//, ""); said = said $0 "\n" }
/^\[.* ms\)$/                 { isRunning = 0 }
/^\[       OK \]/             { ++passed; said = "" }
/^\[  SKIPPED \].* ms\)$/     { ++skipped; said = "" }
/^\[  FAILED  \].* ms\)$/     { ++failed; ++failedHere; print said; said = "" }
/_tests ended with code/ && (isRunning || !failedHere) { ++failed; print said }

END {
    printf "%d passed, %d failed%s\n", passed, failed, skipped ? ", " skipped " skipped" : ""
    exit failed || !passed
}
