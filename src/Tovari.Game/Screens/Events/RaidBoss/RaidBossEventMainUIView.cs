/*
 * Displays the raid's main screen and keeps the player's own map up to date. Initialize stores the
 * data and subscribes to map changes in the lobby cache; OnCreated then sets up the parts that
 * need RootObject, including a timer for the level-down button. A changed map goes through
 * ShowMap, which redraws once RootObject exists. RefreshView derives the whole display from the
 * player, event and map, so it can be called again after any change. OnDestroyed ends the
 * subscription.
 */
using Tovari.Engine;
using Velmora.RaidBossEvent;

namespace Tovari;

public class RaidBossEventMainUIView : BeforeBattleUIView, IRaidBossEventUIView
{
    private VKUITimerComponent? timer;

    public RaidBossEventMainUIView()
    {
        TemplatePathList.Add(GUITemplatePaths.RAIDBOSS_EVENT_MAIN);
        // Both buttons start hidden, so neither shows before RefreshView has chosen one by whether
        // there is a map.
        Properties.Add(Visible("CreateButton", false));
        Properties.Add(Visible("PlayButton", false));
    }

    public override BeforeBattleCategory BeforeBattleCategory => BeforeBattleCategory.Other;

    public RaidBossEventPlayer RaidBossEventPlayer { get; private set; } = null!;

    /// <summary>The player's own map; null for none. It may have expired since the screen was opened.</summary>
    public RaidBossEventMap? RaidBossEventMap { get; private set; }

    /// <summary>Whether the player has a map of his own that he can still attack.</summary>
    public bool HasMap => RaidBossEventMap?.CanInteract() == true;

    protected override bool UseBasePrefabPath => false;
    protected override bool UseBaseHeader => false;
    protected override bool IsEnableHeader => true;
    protected override bool IsEnableFooterGauges => false;
    protected override string BackgroundTexturePath => UIUtils.GetBackgroudTexturePath(RaidBossEventPlayer.EventMaster);

    public void Initialize(RaidBossEventPlayer raidBossEventPlayer, RaidBossEventMap? raidBossEventMap)
    {
        RaidBossEventPlayer = raidBossEventPlayer;
        UpdateEventMap(raidBossEventMap);
        // Each registration needs its counterpart in OnDestroyed, with the same method.
        RaidBossLobbyCache.RegisterUpdateCallback(OnMapChanged);
    }

    /// <summary>Shows the map and makes it the current one in <see cref="RaidBossEventMapCache"/>.</summary>
    public void UpdateEventMap(RaidBossEventMap? eventMap)
    {
        ShowMap(eventMap);
        if (eventMap == null)
            RaidBossEventMapCache.Clear();
        else
            RaidBossEventMapCache.SetCurrentMap(eventMap);
    }

    /// <summary>
    /// Tests for null and not HasMap: an expired map that is still shown also prevents lowering the
    /// level.
    /// </summary>
    public bool IsEnabledLevelDown() => RaidBossEventPlayer.CanLevelDown() && !RaidBossEventPlayer.Event!.IsEnd() && RaidBossEventMap == null;

    public void RefreshView()
    {
        var (raid, map) = (RaidBossEventPlayer.Event!, RaidBossEventMap);
        // An event can be over and aggregating at once. AggregatingDisplay is shown then, and
        // EndDisplay once the aggregation is done.
        var (isEnd, isAggregating) = (raid.IsEnd(), raid.IsAggregating());
        var (cost, total) = (RaidBossEventPlayer.GetCreateMapCost(), RaidBossEventPlayer.TotalEventPoint);
        var price = UIUtils.GetResourceAmountStringForBitMap(cost.t1, cost.t2, RaidBossEventPlayer.HasEnoughCreateMapCost(Player));
        // With the next reward at 5000 points and a total of 4200, this gives 800pt. A total above
        // the goal gives 0 instead of a negative number, and "-" means that no reward is left.
        var missingPoints = RaidBossEventPlayer.GetNextTotalScoreReward(-1) is { } next ? $"{UIUtils.ToAmount(Math.Max(0, next.t1 - total))}pt" : "-";
        // The buttons depend on whether there is a map, not on HasMap: with an expired map
        // PlayButton stays visible, and a click on it brings the message about the expiry.
        // CreateButton and PlayButton are never visible together.
        UpdateProperties([
            Visible("CreateButton", map == null),
            new GUIControllerInfo { Name = "CreateButton", Enabled = !isEnd },
            Visible("PlayButton", map != null),
            new GUIControllerInfo { Name = "PlayButton", Enabled = !isEnd },
            new GUIControllerInfo { Name = "Lobby_Button", Enabled = !isEnd },
            Text("EventTitleLabel", raid.Title),
            Text("TotalScore_Label", $"{UIUtils.ToAmount(total)}pt"),
            Text("NextScoreLabel", missingPoints),
            Text("AnnounceLabel", map == null
                ? UIStrings.Get("RAIDBOSS_EVENT_CREATE_MAP_ANNOUNCE")
                : UIStrings.Get("RAIDBOSS_EVENT_PLAY_MAP_ANNOUNCE", map.Level, map.MapType?.Name ?? "")),
            Text("LevelLabel", RaidBossEventPlayer.Level.ToString()),
            Text("CreateMapCostLabel", $"レベル{RaidBossEventPlayer.Level} {price}"),
            Text("MapNameLabel", "作戦傾向: " + map?.MapType?.Name),
            Visible("MapNameLabel", map != null),
            Text("OpenDateLabel", UIUtils.GetEventEndText(raid.EndDate)),
            Visible("Resource", !isEnd),
            Visible("Announce", !isEnd),
            Visible("EndDisplay", isEnd && !isAggregating),
            Visible("AggregatingDisplay", isAggregating),
        ]);
        RefreshLevelDownView();
        FindComponent<RemainingTimeLabelComponent>().InitializeToUpdate(this);
    }

    /// <summary>
    /// Kept apart from RefreshView, so that the timer can update this one button without redrawing
    /// everything.
    /// </summary>
    public void RefreshLevelDownView() => UpdateProperty(new GUIControllerInfo { Name = "DownLevelButton", Enabled = IsEnabledLevelDown() });

    protected override void OnCreated()
    {
        base.OnCreated();
        var character = Resources2.Load<Texture>(UIUtils.GetMainCharaterTexturePath(RaidBossEventPlayer.EventMaster), allowNull: true);
        UpdateProperty(Picture("CharacterSprite", character));
        FindComponent<RaidBossEventChallengeResourceGaugeComponent>().Initialize(this);
        RefreshView();
        RefreshRank();
        timer = RootObject!.AddComponent<VKUITimerComponent>();
        // The number of level-downs is reset while the screen is open, too, so the button can
        // become enabled without the player leaving and returning.
        timer.IntervalEvent += _ =>
        {
            RaidBossEventPlayer.TryResetLevelDownCount(TimeService.GetCurrentServerTime());
            RefreshLevelDownView();
        };
        timer.Interval = 1;
        timer.Activate();
        EventEndComponent.CallOnPhaseChange(RootObject, RaidBossEventPlayer.Event!, OnPhaseChanged);
    }

    protected override void OnReturn()
    {
        base.OnReturn();
        FindComponent<RaidBossEventChallengeResourceGaugeComponent>().UpdateResourceGauge();
        RefreshView();
        RefreshRank();
        // After the event's end the screen itself shows the end, so the check is left out. It
        // would otherwise show a popup that closes all windows.
        if (!RaidBossEventPlayer.Event!.IsEnd())
            RaidBossEventMainUIAction.TryShowExpiredMessage(this);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        // Without this, the cache would go on calling a view that is destroyed.
        RaidBossLobbyCache.UnregisterUpdateCallback(OnMapChanged);
        RaidBossLobbyCache.Clear();
    }

    /// <summary>Called when the event ends, and when its final ranking is complete.</summary>
    private void OnPhaseChanged()
    {
        FindComponent<RaidBossEventChallengeResourceGaugeComponent>().UpdateResourceGauge();
        RefreshView();
        RefreshRank();
    }

    /// <summary>
    /// Includes inactive objects, because parts of the screen may be hidden when they are updated.
    /// The component must exist in the template: a missing one fails at the caller's first use.
    /// </summary>
    private T FindComponent<T>() where T : Component => RootObject!.GetComponentInChildren<T>(includeInactive: true)!;

    /// <summary>
    /// Updates only the display, not the current map in <see cref="RaidBossEventMapCache"/>: the player may have opened another map.
    /// </summary>
    private void OnMapChanged(RaidBossEventMap map)
    {
        // Changes of other maps are ignored. Without an own map the right side is null, so nothing
        // matches.
        if (map.MapId == RaidBossEventMap?.MapId)
            ShowMap(map);
    }

    private void ShowMap(RaidBossEventMap? map)
    {
        RaidBossEventMap = map;
        // Initialize comes here before RootObject exists. The map is stored then, and OnCreated
        // draws it later.
        if (RootObject.Exists())
            RefreshView();
    }

    private void RefreshRank() => RaidBossEventRankingCache.Instance.GetMyRank(
        RaidBossEventPlayer.EventId, RaidBossEventRankingType.TotalScore, RaidBossEventRankingFocusType.All, rank =>
        {
            // The rank may arrive after the screen was closed, when there is nothing left to
            // update. A rank of -1 is shown as "-".
            if (RootObject.Exists())
                UpdateProperty(Text("TotalScoreRankLabel", rank == -1 ? "-" : rank + "位"));
        });
}
