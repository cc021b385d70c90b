#include "engine/core/Log.h"

int main()
{
    Log::Info("Fenwoble");
}
