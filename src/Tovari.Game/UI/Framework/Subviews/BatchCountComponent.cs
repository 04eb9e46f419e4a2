using Tovari.Engine;

namespace Tovari;

/// <summary>What badges count. The gaps belong to the numbers.</summary>
public enum NotifyCountType
{
    MessageMenu = 0,
    News = 1,
    TimeLine = 2,
    AttackHistory = 3,
    DefenceHistory = 4,
    DirectMessage = 6,
    Friend = 8,
    QuestReward = 10,
    CanPurchasableBuildingCount = 12,
    CanPurchasableResourceBuildingCount = 13,
    CanPurchasableDefenceBuildingCount = 14,
    CanPurchasableOtherBuildingCount = 15,
    CanPurchasableTrapCount = 16,
    NewCardCount = 17,
    EvolutionCardCardCount = 18,
    PlaySingleStageCount = 20,
    LeagueAttackCount = 21,
    PlaySideStoryCount = 22,
    NewStorageCount = 23,
    UnreadEventStoryCount = 24,
    EnableLimitedStageCount = 25,
    RaidBossLobbyDataCount = 26,
}

public enum NotifyMode
{
    Number,
    FixedText,
}

/// <summary>The one place that knows all counts, whether a badge shows them or not.</summary>
public class BatchCountManager
{
    private readonly HashSet<BatchCountComponent> badges = [];
    private readonly Dictionary<NotifyCountType, (int Count, DateTime Date)> counts = [];

    public static BatchCountManager Instance => World.Current.State<BatchCountManager>();

    /// <summary>A count as of now: it always holds, also after the clock was set back.</summary>
    public void UpdateBatchCounts(NotifyCountType type, int count)
    {
        counts.Remove(type);
        UpdateBatchCounts(type, count, TimeService.UtcNow);
    }

    /// <summary>Ignored unless it is newer than the last one.</summary>
    public void UpdateBatchCounts(NotifyCountType type, int count, DateTime date)
    {
        if (counts.TryGetValue(type, out var known) && known.Date >= date)
            return;
        counts[type] = (count, date);
        foreach (var badge in badges.Where(badge => badge.BatchTypes.Contains(type)).ToArray())
            Refresh(badge);
    }

    /// <summary>Whoever plays next may never reach a screen that would count some of it anew for him.</summary>
    public void Clear()
    {
        counts.Clear();
        foreach (var badge in badges.ToArray())
            Refresh(badge);
    }

    public void Register(BatchCountComponent badge)
    {
        badges.Add(badge);
        Refresh(badge);
    }

    public void Unregister(BatchCountComponent badge) => badges.Remove(badge);

    private void Refresh(BatchCountComponent badge)
        => badge.UpdateBatch(badge.BatchTypes.Sum(type => counts.TryGetValue(type, out var known) ? known.Count : 0));
}

/// <summary>A small mark on a button that tells how many new things wait behind it, and hides when there are none.</summary>
public class BatchCountComponent : Component
{
    private const string ElementsPath = GUITemplatePaths.PATH + "/Panels/System/BatchCountElements";

    /// <summary>The badge grows with its digits: in a smaller one their ends would lie on its white rim, or they would be too small to read.</summary>
    private const float WidthOfDigit = 12;

    /// <summary>Rim and room on both sides of the digits.</summary>
    private const float WidthOfEdges = 16;

    private SpriteWidget? plate;
    private Label? numberLabel;

    public NotifyMode Mode { get; set; }

    /// <summary>Stands in place of the number in that mode.</summary>
    public string FixedText { get; set; } = "";

    /// <summary>Added to the depth of all that the badge shows.</summary>
    public int BaseDepth { get; set; }

    /// <summary>The badge shows their sum.</summary>
    public NotifyCountType[] BatchTypes { get; set; } = [];

    /// <summary>Tells how much there is without calling for it. Red is for what can be collected, or waits to be read.</summary>
    public bool IsQuiet { get; set; }

    /// <summary>Shines while the badge shows.</summary>
    public SceneObject? Glow { get; set; }

    public void UpdateBatch(int count)
    {
        if (numberLabel.Exists())
        {
            numberLabel.Text = Mode == NotifyMode.FixedText ? FixedText : count.ToString();
            plate!.Width = Math.Max(plate.Height, WidthOfEdges + WidthOfDigit * numberLabel.Text.Length);
        }
        SceneObject.SetActive(count > 0);
        Glow?.SetActive(count > 0);
    }

    protected override void OnStart()
    {
        foreach (var child in Transform.Children.ToArray())
            Scene.DestroyNow(child.SceneObject);
        var elements = Resources2.LoadAndInstantiatePrefab(ElementsPath, Transform);
        elements.SetLayerRecursively(SceneObject.Layer);
        plate = elements.GetComponent<SpriteWidget>()!;
        if (IsQuiet)
            plate.SpriteName = "badge_quiet";
        numberLabel = elements.GetComponentInNamedChild<Label>("NumberLabel", includeInactive: true);
        foreach (var widget in elements.GetComponentsInChildren<Widget>())
            widget.Depth += BaseDepth;
        BatchCountManager.Instance.Register(this);
    }

    protected override void OnDestroy() => BatchCountManager.Instance.Unregister(this);
}
