using Tovari.Engine;
using Velmora.RaidBossEvent;

namespace Tovari;

/// <summary>Shows the remaining time of a raid map, or how the map ended.</summary>
public abstract class RemainingTimeLabelBaseComponent : Component
{
    [TemplateField] public Label remainingTimeLabel;

    protected abstract RaidBossEventMap? RaidBossEventMap { get; }

    /// <summary>Format string for the label; {0} is the remaining time.</summary>
    protected abstract string BaseFormat { get; }

    protected virtual string DefeatString => "期限切れ";

    protected virtual string VictoryString => "作戦成功";

    public void UpdateLabel()
    {
        if (RaidBossEventMap is not { } map)
        {
            // Without a map, the label needn't be updated in every frame.
            (remainingTimeLabel.Text, Enabled) = ("", false);
            return;
        }
        if (!map.CanInteract() && !map.GotReward)
        {
            remainingTimeLabel.Text = DefeatString;
            return;
        }
        if (!map.IsAlive())
        {
            remainingTimeLabel.Text = VictoryString;
            return;
        }
        var remaining = map.EndDate - EventMasterExtention.GetCurrentServerTime();
        remainingTimeLabel.Text = string.Format(BaseFormat, UIUtils.RemainingTime(remaining));
        Enabled = true;
    }

    protected override void OnUpdate() => UpdateLabel();
}

/// <summary>The label on the raid's main screen.</summary>
public class RemainingTimeLabelComponent : RemainingTimeLabelBaseComponent
{
    private IRaidBossEventUIView? view;

    protected override RaidBossEventMap? RaidBossEventMap => view?.RaidBossEventMap;

    protected override string BaseFormat => "残り時間: {0}";

    public void InitializeToUpdate(IRaidBossEventUIView view)
    {
        this.view = view;
        UpdateLabel();
    }
}

/// <summary>The label in a row of the lobby.</summary>
public class RemainingTimeLobbyLabelComponent : RemainingTimeLabelBaseComponent
{
    private RaidBossEventMap? map;

    protected override RaidBossEventMap? RaidBossEventMap => map;

    protected override string BaseFormat => "残り時間 {0}";

    public void Initialize(RaidBossEventMap? map)
    {
        this.map = map;
        UpdateLabel();
    }
}

/// <summary>The label on the screen of a map.</summary>
public class RemainingTimeLongLabelComponent : RemainingTimeLabelBaseComponent
{
    private IRaidBossEventUIView? view;

    protected override RaidBossEventMap? RaidBossEventMap => view?.RaidBossEventMap;

    protected override string BaseFormat => "残り時間あと {0}";

    protected override string DefeatString => "作戦失敗";

    public void Initialize(IRaidBossEventUIView view)
    {
        this.view = view;
        UpdateLabel();
    }
}
