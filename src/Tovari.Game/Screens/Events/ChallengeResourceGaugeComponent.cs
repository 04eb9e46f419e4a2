using Tovari.Engine;

namespace Tovari;

/// <summary>Shows how many attempts the player can pay for in an event, and the time until the next one.</summary>
public class ChallengeResourceGaugeComponent : Component
{
    private int lastAmount = -1;
    private TimedResource? resource;
    private VKUITimerComponent? timer;

    [TemplateField] private Label? timeLabel;

    /// <summary>One sprite per attempt.</summary>
    [TemplateField] private SpriteWidget[] valueSprites = [];

    /// <summary>Shows the given resource. While the time until the next attempt is shown, the display is updated every second.</summary>
    public void Initialize(TimedResource resource)
    {
        this.resource = resource;
        SceneObject.SetActive(true);
        StopTimer();
        if (SetDisplay(resource))
            StartTimer();
    }

    public void Hide() => SceneObject.SetActive(false);

    /// <summary>Formats a duration of less than a day as hours, minutes and seconds, without leading zeros.</summary>
    public static string GetTimeLabelString(TimeSpan span) =>
        span.ToStringFormat(span.Hours >= 1 ? "hh:mm:ss" : span.Minutes >= 1 ? "mm:ss" : "ss").TrimStart('0');

    /// <returns>Whether the time until the next attempt is shown, so that it must be updated.</returns>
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
