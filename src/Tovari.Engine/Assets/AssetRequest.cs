namespace Tovari.Engine;

/// <summary>An asset that is loaded at the start of the next frame, so that whoever asks for it isn't held up. A routine can wait for it.</summary>
public sealed class AssetRequest : WaitCondition
{
    /// <param name="load">Gives null for a missing asset.</param>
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

    /// <summary>From 0 to 1.</summary>
    public float Progress => IsDone ? 1 : 0;

    /// <summary>Null until it is there, and for a missing or damaged one for good.</summary>
    public object? Asset { get; private set; }

    public override bool keepWaiting => !IsDone;
}
