namespace Tovari;

/// <summary>Views and controllers belong to the session in which they were created.</summary>
public abstract partial class GUIView
{
    public GameLogicComponent GameLogicComponent { get; } = GameEnvironment.GetGameLogicComponent()!;
}

public abstract partial class GUIController
{
    protected GameLogicComponent GameLogicComponent { get; } = GameEnvironment.GetGameLogicComponent()!;
}

public abstract partial class GUISubview
{
    public GameLogicComponent GameLogicComponent { get; } = GameEnvironment.GetGameLogicComponent()!;
}
