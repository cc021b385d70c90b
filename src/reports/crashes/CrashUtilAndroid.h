#pragma once

/// Provokes the failures that end the game or freeze it. None of them returns.
class CrashUtilAndroid
{
public:
    static void InvokeNativeNullDereference();
    static void InvokeNativeException();
    static void InvokePlatformOutOfBounds();
    static void InvokePlatformANR();

private:
    [[noreturn]] static void InfiniteLoop();
};
