using Tovari.Engine;

namespace Tovari;

/// <summary>Counts a time down to its end.</summary>
public class TimeLabelComponent : Component
{
    [TemplateField] private Label? label;
    [TemplateField] private TimeLabelStyle style;

    private DateTime startTime;
    private TimeSpan initialRemainTime;
    private int previousSeconds;

    /// <summary>Takes the place of the time at its end.</summary>
    public string TimeOutString { get; set; } = "";

    /// <summary>Setting it starts the count.</summary>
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
        // The last whole second would stay otherwise.
        label.Text = string.IsNullOrEmpty(TimeOutString) ? UIUtils.RemainingTime(TimeSpan.Zero, style, true, false) : TimeOutString;
        Enabled = false;
    }
}

/// <summary>Shows a text of the interface's table on the label of its object.</summary>
public class LabelStringsComponent : Component
{
    [TemplateField] private string StringID = "";

    protected override void OnCreate()
    {
        if (StringID.Length > 0 && SceneObject.GetComponent<Label>() is { } label)
            label.Text = UIUtils.GetUIString(StringID);
    }
}
