using Tovari.Engine;

namespace Tovari;

/// <summary>The counts that badges can show. Templates refer to them by name.</summary>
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

/// <summary>Stores the numbers for the badges on buttons, including numbers that no badge shows at the moment.</summary>
public class BatchCountManager
{
    private readonly HashSet<BatchCountComponent> badges = [];

    /// <summary>For each type, the current count and the date of its last update.</summary>
    private readonly Dictionary<NotifyCountType, (int Count, DateTime Date)> counts = [];

    public static BatchCountManager Instance => World.Current.State<BatchCountManager>();

    /// <summary>Sets the current count, even if the clock has been set back since the last update.</summary>
    public void UpdateBatchCounts(NotifyCountType type, int count)
    {
        counts.Remove(type);
        UpdateBatchCounts(type, count, TimeService.UtcNow);
    }

    /// <summary>Sets the count, but only if <paramref name="date"/> is later than the date of the last update.</summary>
    public void UpdateBatchCounts(NotifyCountType type, int count, DateTime date)
    {
        if (counts.TryGetValue(type, out var current) && current.Date >= date)
            return;
        counts[type] = (count, date);
        foreach (var badge in badges.Where(badge => badge.BatchTypes.Contains(type)).ToArray())
            Refresh(badge);
    }

    /// <summary>Removes all counts, so that the next player doesn't see them. Some are only updated when a certain screen opens.</summary>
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
        => badge.UpdateBatch(badge.BatchTypes.Sum(type => counts.TryGetValue(type, out var current) ? current.Count : 0));
}

/// <summary>A badge with a number, such as that of unread messages, or with a fixed text. It is hidden while its count is 0.</summary>
public class BatchCountComponent : Component
{
    private const string ElementsPath = GUITemplatePaths.PATH + "/Panels/System/BatchCountElements";

    /// <summary>Width of one digit. Badges with several digits are wider, so that the digits fit.</summary>
    private const float DigitWidth = 12;

    /// <summary>Width of the edges and margins on both sides of the digits.</summary>
    private const float TotalEdgeWidth = 16;

    private SpriteWidget? background;
    private Label? numberLabel;

    public NotifyMode Mode { get; set; }

    /// <summary>The text that the badge shows instead of the number if <see cref="Mode"/> is <see cref="NotifyMode.FixedText"/>.</summary>
    public string FixedText { get; set; } = "";

    /// <summary>Added to the depth of all widgets of the badge.</summary>
    public int BaseDepth { get; set; }

    /// <summary>The counts whose sum the badge shows.</summary>
    public NotifyCountType[] BatchTypes { get; set; } = [];

    /// <summary>Whether the badge has an inconspicuous colour instead of red.</summary>
    public bool IsQuiet { get; set; }

    /// <summary>A glow that is visible together with the badge.</summary>
    public SceneObject? Glow { get; set; }

    public void UpdateBatch(int count)
    {
        if (numberLabel.Exists())
        {
            numberLabel.Text = Mode == NotifyMode.FixedText ? FixedText : count.ToString();
            background!.Width = Math.Max(background.Height, TotalEdgeWidth + DigitWidth * numberLabel.Text.Length);
        }
        SceneObject.SetActive(count > 0);
        Glow?.SetActive(count > 0);
    }

    protected override void OnCreate()
    {
        foreach (var child in Transform.Children.ToArray())
            Scene.DestroyNow(child.SceneObject);
        var elements = Resources2.LoadAndInstantiatePrefab(ElementsPath, Transform);
        elements.SetLayerRecursively(SceneObject.Layer);
        background = elements.GetComponent<SpriteWidget>()!;
        if (IsQuiet)
            background.SpriteName = "badge_quiet";
        numberLabel = elements.GetComponentInNamedChild<Label>("NumberLabel", includeInactive: true);
        foreach (var widget in elements.GetComponentsInChildren<Widget>())
            widget.Depth += BaseDepth;
        BatchCountManager.Instance.Register(this);
    }

    protected override void OnDestroy() => BatchCountManager.Instance.Unregister(this);
}
