namespace Tovari;

/// <summary>A session that has got no further than its network.</summary>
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
