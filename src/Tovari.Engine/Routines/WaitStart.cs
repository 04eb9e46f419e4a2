namespace Tovari.Engine;

/// <summary>The clocks at the moment at which a wait began.</summary>
public readonly record struct WaitStart(double Now, double RealNow);
