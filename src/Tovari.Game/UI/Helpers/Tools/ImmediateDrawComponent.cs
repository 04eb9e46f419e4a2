using Tovari.Engine;

namespace Tovari;

/// <summary>Runs drawing actions for the main camera in every frame, each for a limited time. Destroys itself when no action is left.</summary>
public class ImmediateDrawComponent : Component
{
    /// <summary>The time at which each action ends.</summary>
    private readonly Dictionary<Action, float> destroyTime = [];

    /// <param name="deleteTime">Duration in seconds; 0 to draw only once.</param>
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
