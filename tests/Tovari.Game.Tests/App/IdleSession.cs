namespace Tovari;

/// <summary>A session that doesn't load anything, for tests that only need its connection to the server.</summary>
internal sealed class IdleSession : GameLogicComponent
{
    protected override void OnCreate()
    {
    }

    protected override void OnStart()
    {
    }

    protected override void OnUpdate()
    {
    }
}
