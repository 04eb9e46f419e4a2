namespace Tovari.Engine;

/// <summary>The times of the clocks when a wait began.</summary>
public readonly record struct WaitStart(double Now, double RealNow);
