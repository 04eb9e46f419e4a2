/*
 * Displays one raid map and keeps its data current while the screen exists. Initialize stores the
 * map and subscribes to lobby updates, OnCreated finds and sets up the components, and OnDestroyed
 * ends the subscription. Each update for this map replaces the stored object, then refreshes the
 * picture and, through ShowMap, the labels and buttons. ShowMap also requests the ranking, whose
 * answer arrives later and fills OtherParticipants.
 */
using Tovari.Engine;
using Velmora.RaidBossEvent;

namespace Tovari;

public class RaidBossEventMapUIView : BeforeBattleUIView, IRaidBossEventUIView
{
    public RaidBossEventMapUIView() => TemplatePathList.Add(GUITemplatePaths.RAIDBOSS_EVENT_MAP);

    public override BeforeBattleCategory BeforeBattleCategory => BeforeBattleCategory.Other;

    public RaidBossEventPlayer RaidBossEventPlayer { get; private set; } = null!;

    public RaidBossEventMap? RaidBossEventMap { get; private set; }

    public RaidBossEventMapUIViewComponent MapComponent { get; private set; } = null!;

    public RaidBossEventChallengeResourceGaugeComponent ChallengeResourceGaugeComponent { get; private set; } = null!;

    /// <summary>The other players who fought on the map; empty until the server has answered.</summary>
    public IReadOnlyList<RaidBossEventRankingUserData> OtherParticipants { get; private set; } = [];

    /// <summary>Whether the map isn't over and a target is selected.</summary>
    public bool CanAttack => !IsOver() && (MapComponent?.CurrentDifficulty ?? Map.LastAttackedDifficulty) != Difficulty.None;

    protected override bool UseBasePrefabPath => false;
    protected override bool UseBaseHeader => false;
    protected override bool IsEnableHeader => true;
    protected override bool IsEnableFooterGauges => false;
    protected override string BackgroundTexturePath => UIUtils.GetBackgroudTexturePath(RaidBossEventPlayer.EventMaster);

    /// <summary>
    /// Valid only after Initialize; before that the map is null.
    /// </summary>
    private RaidBossEventMap Map => RaidBossEventMap!;

    /// <summary>Whether only the final attack on the boss is left.</summary>
    private bool IsSpecialButton => !Map.GotReward && !Map.IsAlive() && Map.CanInteract();

    public void Initialize(RaidBossEventPlayer raidBossEventPlayer, RaidBossEventMap raidBossEventMap)
    {
        (RaidBossEventPlayer, RaidBossEventMap) = (raidBossEventPlayer, raidBossEventMap);
        RaidBossEventMapCache.SetCurrentMap(raidBossEventMap);
        // Updates can arrive from now on, even before the screen's objects are created.
        // OnDestroyed must remove this same callback.
        RaidBossLobbyCache.RegisterUpdateCallback(OnMapChanged);
    }

    /// <summary>
    /// Having no hit points doesn't by itself make a map over: as long as the reward isn't taken
    /// and the map allows interaction, the final attack is still open.
    /// </summary>
    public bool IsOver() => Map.GotReward || !Map.CanInteract();

    public void OnClickMapStageButton(Difficulty difficulty)
    {
        // The selection must change before the refresh, because CanAttack reads it from
        // MapComponent to enable the start button.
        MapComponent.SetActive(difficulty);
        RefreshButtons();
    }

    /// <summary>Applies the settings of the buttons again, because the map, the selection and the time determine which buttons are enabled.</summary>
    public void RefreshButtons() => UpdateProperties([.. Properties.ToArray()!.Where(static record => record is GUIControllerInfo)]);

    protected override void OnCreated()
    {
        base.OnCreated();
        MapComponent = RootObject!.GetComponentInChildren<RaidBossEventMapUIViewComponent>(includeInactive: true)!;
        // Must come before ShowMap, which may select the boss and for that needs the positions
        // registered here.
        MapComponent.Initialize(this);
        ChallengeResourceGaugeComponent = RootObject!.GetComponentInChildren<RaidBossEventChallengeResourceGaugeComponent>(includeInactive: true)!;
        ChallengeResourceGaugeComponent.Initialize(this);
        ShowMap();
        // The button for asking for help is enabled again some time after a request.
        var timer = RootObject!.AddComponent<VKUITimerComponent>();
        timer.Interval = 1;
        // Only the help button is applied again at each tick; the other properties keep their
        // state until RefreshButtons or ShowMap runs.
        timer.IntervalEvent += _ => UpdateProperties([.. Properties.ToArray()!.Where(static record => record.Name == "Request_Button")]);
        timer.Activate();
    }

    protected override void OnReturn()
    {
        base.OnReturn();
        // The resource may have changed on the screen from which the player returns.
        ChallengeResourceGaugeComponent.UpdateResourceGauge();
        ShowMap();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        RaidBossLobbyCache.UnregisterUpdateCallback(OnMapChanged);
    }

    private void OnMapChanged(RaidBossEventMap map)
    {
        // The cache also reports other maps, which mustn't replace the one on display.
        if (map.MapId != Map.MapId)
            return;
        // Stored before the check for the root object, so that an update arriving before creation
        // isn't lost: OnCreated then starts with the newer map.
        RaidBossEventMap = map;
        if (!RootObject.Exists())
            return;
        // Keeps the present selection; ShowMap comes after it and moves the selection to the boss
        // if this update took the last hit points.
        MapComponent.UpdateEventMap(this);
        ShowMap();
    }

    private void ShowMap()
    {
        // When the map has no hit points left, only the boss, whose difficulty is Performance, can be attacked.
        if (!Map.IsAlive())
            MapComponent.SetActive(Difficulty.Performance);
        UpdateProperties([
            Text("TitleLabel", UIStrings.Get("RAIDBOSS_EVENT_MAP_TITLE", Map.Level, Map.MapType?.Name ?? "")),
            PlainText("OwnerUserNameLabel", Map.OwnerUserName),
            Text("MembersCountLabel", Map.DisplayedMembersCount.ToString()),
            Visible("StartButtonSprite", !IsSpecialButton),
            Visible("StartButtonSprite2", IsSpecialButton),
            Visible("StartButtonArrow", IsSpecialButton),
            Visible("NoticeLabel", Map.FirstTimeAttack && Map.IsAlive()),
            Visible("FirstAttackLabel", Map.FirstTimeAttack && Map.IsAlive()),
            Visible("ChallengeResourceSprites", !Map.FirstTimeAttack),
            Visible("ChllengeResourceBlind", Map.IsEnd()),
        ]);
        RefreshButtons();
        // Requested on each call, so the best participant's name follows the updates of the map.
        FetchContributedUserNameLabel();
    }

    /// <summary>Loads the participants, and shows the name of the best one.</summary>
    private void FetchContributedUserNameLabel()
    {
        var session = GameLogicComponent;
        session.WhenAnsweredWithoutBlocking(session.ExecuteRaidBossEventService(new GetRaidBossEventBattleRankingCommand(Map.MapId)), ranking =>
        {
            // The player is left out of this list but not of the label below, which takes the
            // first entry of the full ranking. With the ranking player, A, B the label names the
            // player and the list holds A and B. A null ranking gives an empty list and leaves the
            // label unchanged.
            OtherParticipants = [.. (ranking.Ranking ?? []).Where(user => user.UserId != Player.Id)];
            // The answer may come after the screen has been destroyed, so the label is touched
            // only while the root object exists.
            if (ranking.Ranking is [var best, ..] && RootObject.Exists())
                UpdateProperty(PlainText("ContributedUserNameLabel", best.UserName));
        });
    }
}
