namespace Tovari.Engine;

/// <summary>Loads an asset at the start of the next frame instead of blocking the caller. Coroutines can wait for it.</summary>
public sealed class AssetRequest : WaitCondition
{
    /// <param name="load">Returns null for a missing asset.</param>
    public AssetRequest(Func<object?> load) => World.Current.Post(() =>
    {
        try
        {
            Asset = load();
        }
        finally
        {
            IsDone = true;
        }
    });

    public bool IsDone { get; private set; }

    public float Progress => IsDone ? 1 : 0;

    /// <summary>Null until the asset is loaded. Stays null if loading fails.</summary>
    public object? Asset { get; private set; }

    public override bool keepWaiting => !IsDone;
}
