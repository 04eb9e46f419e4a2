using Tovari.Engine;

namespace Tovari;

/// <summary>Shows a countdown.</summary>
public class TimeLabelComponent : Component
{
    [TemplateField] private Label? label;
    [TemplateField] private TimeLabelStyle style;

    private DateTime startTime;
    private TimeSpan initialRemainTime;
    private int previousSeconds;

    /// <summary>Text that replaces the countdown when the time is over. If it is empty, the label shows a formatted time of 0.</summary>
    public string TimeOutString { get; set; } = "";

    /// <summary>Remaining time. Setting it starts the countdown.</summary>
    public TimeSpan RemainTime
    {
        get => initialRemainTime - (DateTime.UtcNow - startTime);
        set
        {
            (startTime, initialRemainTime) = (DateTime.UtcNow, value);
            previousSeconds = int.MinValue;
            Enabled = true;
        }
    }

    protected override void OnUpdate()
    {
        if (!label.Exists())
            return;
        var remaining = RemainTime;
        if (remaining > TimeSpan.Zero)
        {
            UIUtils.TrySetRemainingTimeLabel(label, remaining, ref previousSeconds, style, true);
            return;
        }
        label.Text = string.IsNullOrEmpty(TimeOutString) ? UIUtils.RemainingTime(TimeSpan.Zero, style) : TimeOutString;
        Enabled = false;
    }
}

/// <summary>Sets the label on its object to an entry of the table of texts.</summary>
public class LabelStringsComponent : Component
{
    [TemplateField] private string StringID = "";

    protected override void OnCreate()
    {
        if (StringID.Length > 0 && SceneObject.GetComponent<Label>() is { } label)
            label.Text = UIUtils.GetUIString(StringID);
    }
}
