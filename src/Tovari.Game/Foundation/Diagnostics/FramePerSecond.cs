using System.Collections;
using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the frame rate of the last second and the average since this component was created. Writes both to a file every second.</summary>
public class FramePerSecond : Component
{
    /// <summary>Position of the text, in pixels from the upper left corner of the screen.</summary>
    private static readonly Vector2 labelPosition = new(270, 5);

    private readonly TextLayout label = new() { Width = 150, Height = 200, Overflow = TextOverflow.Clip, Pivot = Pivot.TopLeft };

    private int flames;
    private float seconds;
    private int fps;
    private long totalFlames;
    private double totalSeconds;
    private int totalFps;

    protected override void OnStart() => StartCoroutine(LogPrint(1));

    protected override void OnUpdate()
    {
        // Uses scaled time, so the displayed values don't change at time scale 0.
        var dt = Time.Delta;
        seconds += dt;
        totalSeconds += dt;
        flames++;
        totalFlames++;
        if (seconds < 1)
            return;
        (fps, flames, seconds) = (flames, 0, 0);
        totalFps = (int)(totalFlames / totalSeconds);
    }

    protected override void OnEnable() => Camera.Drawn += DrawLabel;

    protected override void OnDisable() => Camera.Drawn -= DrawLabel;

    /// <summary>Draws the text after the last camera, so that nothing covers it.</summary>
    private void DrawLabel(Camera camera)
    {
        if (camera != Camera.All[^1])
            return;
        label.Text = $"{fps}:{totalFps}";
        Immediate.DrawText(camera, label, new Vector2(labelPosition.X, Screen.Height - labelPosition.Y));
    }

    private IEnumerator LogPrint(float waitTime)
    {
        var path = Storage.DataFolder + "/Log.txt";
        DebugLog.Log(path);
        while (true)
        {
            File.AppendAllText(path, $"{fps}\t{totalFps}{Environment.NewLine}");
            yield return new WaitSeconds(waitTime);
        }
    }
}
