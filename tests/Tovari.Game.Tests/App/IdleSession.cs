namespace Tovari;

/// <summary>A session that neither loads anything nor runs the game, for tests that only need the component itself.</summary>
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
