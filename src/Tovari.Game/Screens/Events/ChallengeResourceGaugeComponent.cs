using Tovari.Engine;

namespace Tovari;

/// <summary>How often the player can still take part in an event, and when he gets the next unit.</summary>
public class ChallengeResourceGaugeComponent : Component
{
    private int lastAmount = -1;
    private TimedResource? resource;
    private VKUITimerComponent? timer;

    [TemplateField] private Label? timeLabel;

    /// <summary>One for each unit.</summary>
    [TemplateField] private SpriteWidget[] valueSprites = [];

    /// <summary>Follows the resource from now on.</summary>
    public void Initialize(TimedResource resource)
    {
        this.resource = resource;
        SceneObject.SetActive(true);
        StopTimer();
        if (SetDisplay(resource))
            StartTimer();
    }

    public void Hide() => SceneObject.SetActive(false);

    /// <summary>Hours only when there are any, and so for minutes.</summary>
    public static string GetTimeLabelString(TimeSpan span) =>
        span.ToStringFormat(span.Hours >= 1 ? "hh:mm:ss" : span.Minutes >= 1 ? "mm:ss" : "ss").TrimStart('0');

    /// <returns>Whether the next unit is awaited.</returns>
    private bool SetDisplay(TimedResource resource)
    {
        var amount = resource.Amount;
        if (amount != lastAmount)
        {
            for (var i = 0; i < valueSprites.Length; i++)
                valueSprites[i].SceneObject.SetActive(amount > i);
            lastAmount = amount;
        }
        if (!timeLabel.Exists())
            return false;
        var isCounting = !resource.IsMax();
        timeLabel.SceneObject.SetActive(isCounting);
        if (isCounting)
            timeLabel.Text = GetTimeLabelString(resource.GetRemainingTime());
        return isCounting;
    }

    private void StartTimer()
    {
        if (!timer.Exists())
        {
            timer = SceneObject.GetOrAddComponent<VKUITimerComponent>();
            timer.IntervalEvent += _ =>
            {
                if (!SetDisplay(resource!))
                    StopTimer();
            };
        }
        timer.Interval = 1;
        timer.Activate();
    }

    private void StopTimer()
    {
        if (timer.Exists())
            timer.Deactivate();
    }
}
