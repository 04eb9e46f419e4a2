using Tovari.Engine;

namespace Tovari;

public enum TimeGaugeType
{
    TIME_AND_GAUGE,
    TIME_ONLY,

    /// <summary>A gauge with a picture of the spell that is being created or the card that is evolving.</summary>
    UNIT_GAUGE,
}

/// <summary>Shows a remaining time above a building, for example until its construction is complete.</summary>
public partial class FieldTimeGaugeUIAction : GUISharedViewAction<FieldTimeGaugeUIView>
{
    public FieldTimeGaugeUIAction(Transform target, TimeSpan completeTime, TimeGaugeType gaugeType)
    {
        (View.Target, View.GaugeType) = (target, gaugeType);
        View.UpdateCompleteTime(completeTime);
    }

    protected override void OnPerform(SceneObject? sender)
    {
        View.Initialize();
        View.Create();
    }
}

public partial class FieldTimeGaugeUIView : GUIHoverView
{
    private const int unitGaugeHeight = 10;

    public TimeGaugeType GaugeType { get; set; }

    /// <summary>The total duration. <see cref="UpdateTime"/> shows how much of it remains.</summary>
    public TimeSpan CompleteTime { get; private set; }

    private string PrefabPath => GaugeType switch
    {
        TimeGaugeType.TIME_AND_GAUGE => GUITemplatePaths.BUILD_TIME_GAUGE,
        TimeGaugeType.TIME_ONLY => GUITemplatePaths.BUILD_TIME_NO_GAUGE,
        TimeGaugeType.UNIT_GAUGE => GUITemplatePaths.UNIT_TIME_GAUGE,
        _ => throw new InvalidOperationException("Unknown gauge type: " + GaugeType),
    };

    public void Initialize()
    {
        TemplatePathList.Add(PrefabPath);
        if (GaugeType == TimeGaugeType.UNIT_GAUGE)
            Height += unitGaugeHeight;
    }

    public void UpdateCompleteTime(TimeSpan completeTime) => CompleteTime = completeTime;

    /// <param name="time">The remaining time.</param>
    public void UpdateTime(TimeSpan time) => UpdateProperties(
    [
        Text("Label", UIUtils.RemainingTime(time)),
        new GUIViewInfo { Name = "TimeProgressBar", Value = CompleteTime.Ticks == 0 ? 1 : 1 - (float)time.Ticks / CompleteTime.Ticks },
    ]);

    public void UpdateTexture(string texturePath, string frameSpriteName, string elementSpriteName) => UpdateProperties(
    [
        Picture("Texture", Resources2.Load<Texture>(texturePath, allowNull: false)),
        new GUIViewInfo { Name = "Frame", SpriteName = frameSpriteName },
        new GUIViewInfo { Name = "Type", SpriteName = elementSpriteName, Visible = elementSpriteName.Length > 0 },
    ]);
}
