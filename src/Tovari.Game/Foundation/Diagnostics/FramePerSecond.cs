using System.Collections;

namespace Tovari;

/// <summary>Shows the frame rate of the last second and of the whole run, and writes both to a file once a second.</summary>
public class FramePerSecond : Component
{
    private int flames;
    private float seconds;
    private int fps;
    private long totalFlames;
    private double totalSeconds;
    private int totalFps;

    protected override void OnStart() => StartCoroutine(LogPrint(1));

    protected override void OnUpdate()
    {
        // Scaled already: at speed 0 the last figures stay.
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
