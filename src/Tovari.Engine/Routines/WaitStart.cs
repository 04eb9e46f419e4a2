namespace Tovari.Engine;

/// <summary>The scaled time and the real time when a wait began, in seconds.</summary>
public readonly record struct WaitStart(double Now, double RealNow);
