# Reads what test programs wrote and shows only the tests that failed, each with all it said.
function show(  i)
{
    for (i = 1; i <= lines; ++i) {
        gsub(/(\.\/)?\.\.\/\.\.\//, "", said[i])
        print said[i]
    }
    lines = 0
}

FNR == 1                      { lines = failedHere = isRunning = 0 }
/^\[ RUN      \]/             { lines = 0; isRunning = 1 }
                              { said[++lines] = $0 }
/^\[.* ms\)$/                 { isRunning = 0 }
/^\[       OK \]/             { ++passed; lines = 0 }
/^\[  SKIPPED \].* ms\)$/     { ++skipped; lines = 0 }
/^\[  FAILED  \].* ms\)$/     { ++failed; ++failedHere; show() }
/_tests ended with code/ && (isRunning || !failedHere) { ++failed; show() }

END {
    printf "%d passed, %d failed%s\n", passed, failed, skipped ? ", " skipped " skipped" : ""
    exit failed || !passed
}
