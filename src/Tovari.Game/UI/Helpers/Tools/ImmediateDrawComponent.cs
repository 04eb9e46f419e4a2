using Tovari.Engine;

namespace Tovari;

/// <summary>Draws over each picture of the main camera what it was asked to, each thing for its time, and goes with the last one.</summary>
public class ImmediateDrawComponent : Component
{
    /// <summary>When each of them ends.</summary>
    private readonly Dictionary<Action, float> destroyTime = [];

    /// <param name="deleteTime">In seconds from now. At 0 it is drawn once.</param>
    public void AddTask(Action action, float deleteTime) => destroyTime.Add(action, Time.Now + deleteTime);

    protected override void OnEnable() => Camera.Drawn += Draw;

    protected override void OnDisable() => Camera.Drawn -= Draw;

    private void Draw(Camera camera)
    {
        if (camera != GameEnvironment.GetMainCamera())
            return;
        foreach (var (action, end) in destroyTime.ToArray())
        {
            if (Time.Now >= end)
                destroyTime.Remove(action);
            action();
        }
        if (destroyTime.Count == 0)
            Scene.Destroy(this);
    }
}
