/*
 * Shows raid maps in tabs. CreateAndPerform asks the lobby cache for data and, once it arrives,
 * builds the action, whose constructor hands the player, first tab and data to the view. The view
 * then keeps one subview at a time: opening, a tab change and a return from another screen all go
 * through UpdateView, which destroys the old subview and builds a new one from the same Data.
 * LobbyScrollItemComponent turns one map into the texts, pictures and bar of a list row.
 */
using System.Numerics;
using Tovari.Engine;
using Velmora.RaidBossEvent;

namespace Tovari;

/// <summary>
/// The order matters, because button names are built from the value plus 1: Active (0) belongs to
/// Group1Button and Ended (2) to Group3Button.
/// </summary>
public enum RaidBossLobbyFocusType : byte
{
    Active,
    Available,
    Ended,
}

/// <summary>
/// Lists raid maps in three tabs: active maps that the player has joined, maps that he can join, and ended maps that he had joined.
/// </summary>
public class RaidBossEventLobbyUIAction : GUISharedViewAction<RaidBossEventLobbyUIView>
{
    public RaidBossEventLobbyUIAction(RaidBossEventPlayer eventPlayer, RaidBossLobbyFocusType focusType, RaidBossEventLobbyInfo data)
    {
        View.Initialize(eventPlayer, focusType, data);
        // Each pass has its own tab variable, so each handler keeps the tab it was registered for.
        foreach (var tab in Enum.GetValues<RaidBossLobbyFocusType>())
            OnClick($"Group{(int)tab + 1}Button", () => View.Focus(tab));
    }

    public static void CreateAndPerform(RaidBossEventPlayer eventPlayer, RaidBossLobbyFocusType focusType, SceneObject? sender) => RaidBossLobbyCache.GetDataBlocking(data =>
    {
        if (data == null)
            LogService.LogWarning("RaidBossLobbyCache is empty?!");
        else
            new RaidBossEventLobbyUIAction(eventPlayer, focusType, data).Perform(sender);
    });
}

public class RaidBossEventLobbyUIView : GUIStackableView
{
    private RaidBossEventPlayer eventPlayer = null!;
    private RaidBossLobbyFocusType focusType;
    private RaidBossEventLobbySubview? subview;

    public RaidBossEventLobbyUIView()
    {
        WindowTitle = "作戦一覧";
        TemplatePathList.Add(GUITemplatePaths.RAIDBOSS_LOBBY_MAIN);
    }

    public RaidBossEventLobbyInfo Data { get; private set; } = null!;

    protected override bool IsEnableFooterGauges => false;

    /// <summary>
    /// Must run before OnCreated, which builds the first list from these values. It draws nothing
    /// itself.
    /// </summary>
    public void Initialize(RaidBossEventPlayer eventPlayer, RaidBossLobbyFocusType focusType, RaidBossEventLobbyInfo data) =>
        (this.eventPlayer, this.focusType, Data) = (eventPlayer, focusType, data);

    public void Focus(RaidBossLobbyFocusType focusType)
    {
        // A click on the open tab changes nothing, so the list and its scroll position stay.
        if (this.focusType == focusType)
            return;
        this.focusType = focusType;
        UpdateView();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        UpdateView();
    }

    /// <summary>Rebuilds the list, because maps may belong to another tab now, and keeps the scroll position.</summary>
    protected override void OnReturn()
    {
        base.OnReturn();
        // The position is read before UpdateView destroys the subview that owns the camera.
        // Without a subview or camera it is null.
        UpdateView(subview?.ViewCamera?.Transform.LocalPosition);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        subview?.Destroy();
    }

    /// <param name="cameraPosition">Initial position of the list's camera, or null to start at the first map.</param>
    private void UpdateView(Vector3? cameraPosition = null)
    {
        subview?.Destroy();
        subview = new RaidBossEventLobbySubview(this, eventPlayer, Data, focusType) { InitialCameraPosition = cameraPosition };
        subview.Create();
        // Lights the button of the open tab and darkens the others: for Available, Group2ButtonOn
        // is visible while Group1ButtonOn and Group3ButtonOn are hidden.
        UpdateProperties(Enum.GetValues<RaidBossLobbyFocusType>().Select(tab => Visible($"Group{(int)tab + 1}ButtonOn", tab == focusType)));
        UpdateProperty(Visible("EmptyLabel", subview.Maps.Count == 0));
    }
}

/// <summary>A map in the lobby.</summary>
public class LobbyScrollItemComponent : Component
{
    /// <summary>
    /// Null until the first Initialize, which uses that to tell whether the click handler is
    /// attached yet.
    /// </summary>
    private Action? onClick;

    [TemplateField] private Label nameLabel;
    [TemplateField] private Label timeLabel;
    [TemplateField] private Label ownerLabel;
    [TemplateField] private Label progressLabel;
    [TemplateField] private SceneObject mineSprite;

    /// <summary>Visible when only the final attack is left.</summary>
    [TemplateField] private SceneObject finalSprite;
    [TemplateField] private SpriteWidget resultSprite;
    [TemplateField] private VKUIDragPanelContentComponent dragComp;
    [TemplateField] private ProgressBar progressSlider;
    [TemplateField] private RemainingTimeLobbyLabelComponent remainingTimeComp;
    [TemplateField] private TextureWidget resultPicture;

    public void Initialize(RaidBossEventMap map, bool isMine, Action clickAction)
    {
        // Subscribes once, even if the row is initialized again for another map. The handler reads
        // the field at the time of the click, so it runs the newest action and not one for each
        // earlier map.
        if (onClick == null)
            dragComp.ClickEvent += _ => onClick!();
        onClick = clickAction;
        nameLabel.Text = $"作戦レベル{map.Level}：{map.MapType?.Name}";
        ownerLabel.Text = $"作戦立案：{map.OwnerUserName}　参加人数：{map.DisplayedMembersCount}人";
        mineSprite.SetActive(isMine);
        UpdateState(map);
        // The cast keeps the fraction: 250 of 1000 gives 0.25. A MaxHp of 0 gives an empty bar
        // instead of a division by zero.
        progressSlider.Value = map.MaxHp > 0 ? (float)map.Hp / map.MaxHp : 0;
        progressLabel.Text = $"敵防衛力：{UIUtils.ToAmount(map.Hp)}/{UIUtils.ToAmount(map.MaxHp)}";
        var type = map.MapType?.IllustrationType;
        // A map that is no longer alive and whose reward was received gets the plain name
        // "victory". Otherwise the illustration type is appended to "battle_" or "lose_",
        // depending on whether the player can still interact with the map.
        var picture = !map.IsAlive() && map.GotReward ? "victory" : (map.CanInteract() ? "battle_" : "lose_") + type;
        resultPicture.Texture = Resources2.Load<Texture>(UIUtils.GetRaidIllustrationPath(picture), allowNull: true);
    }

    /// <summary>
    /// Sorts the map into one of three displays: joinable maps show the remaining time, maps that
    /// can't be joined but can still be attacked show finalSprite, and the rest show resultSprite
    /// with success or failure.
    /// </summary>
    private void UpdateState(RaidBossEventMap map)
    {
        var isRunning = map.CanJoin();
        // While the map is running, canAttackBoss is true, too, but has no effect.
        var (isWon, canAttackBoss) = (map.GotReward, !map.GotReward && map.CanInteract());
        finalSprite.SetActive(!isRunning && canAttackBoss);
        resultSprite.SceneObject.SetActive(!isRunning && !canAttackBoss);
        resultSprite.SpriteName = isWon ? "map_tactics_success" : "map_tactics_failure";
        timeLabel.SceneObject.SetActive(!isRunning);
        // A map that awaits its final attack already counts as a success here, although its reward
        // hasn't been received. The text is set for running maps too, but its label is hidden
        // then.
        timeLabel.Text = (isWon || canAttackBoss ? "作戦成功 " : "作戦失敗 ") + UIUtils.DateTimeToString(TimeService.ConvertFromUtc(map.EndDate));
        remainingTimeComp.remainingTimeLabel.SceneObject.SetActive(isRunning);
        remainingTimeComp.Initialize(map);
        remainingTimeComp.Enabled = isRunning;
    }
}
