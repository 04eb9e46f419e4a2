/*
 * Builds the scrolling list of raid maps for one lobby tab. The constructor filters, sorts and
 * limits the maps, and GenerateElements creates a row for each. From then until OnDestroy,
 * RaidBossLobbyCache reports changed maps to OnMapChanged, which finds the row by map ID and
 * initializes it again.
 */
using System.Numerics;
using Tovari.Engine;
using Velmora.RaidBossEvent;

namespace Tovari;

/// <summary>Lists the maps of one tab. A row is updated when its map changes, but stays even if the map now belongs to another tab.</summary>
public class RaidBossEventLobbySubview : GUICameraScrollListSubview
{
    /// <summary>Maximum number of rows. Further maps aren't shown.</summary>
    private const int COUNT_PER_PAGE = 40;

    private readonly RaidBossEventPlayer eventPlayer;
    private readonly Dictionary<long, LobbyScrollItemComponent> rows = [];

    public RaidBossEventLobbySubview(GUIWindowedView view, RaidBossEventPlayer eventPlayer, RaidBossEventLobbyInfo data, RaidBossLobbyFocusType viewMode)
        : base(view, ScrollType.VERTICAL, false, GUITemplatePaths.RAIDBOSS_LOBBY_SCROLL)
    {
        this.eventPlayer = eventPlayer;
        var maps = SelectMaps(viewMode, data).OrderByDescending(static map => map.CreateDate);
        if (viewMode == RaidBossLobbyFocusType.Available)
        {
            var friends = FriendCache.Instance.Elements.Select(static friend => friend.UserId).ToHashSet();
            // True sorts before false in descending order, so the player's own maps come first,
            // then those of friends, then the rest, with the newest first in each group.
            maps = SelectMaps(viewMode, data).OrderByDescending(map => map.OwnerPlayerId == eventPlayer.UserId)
                .ThenByDescending(map => friends.Contains(map.OwnerPlayerId)).ThenByDescending(static map => map.CreateDate);
        }
        // Stored as a fixed list, because GenerateElements accesses the maps by index.
        Maps = [.. maps.Take(COUNT_PER_PAGE)];
    }

    public IReadOnlyList<RaidBossEventMap> Maps { get; }

    /// <summary>Initial position of the list's camera, or null to start at the first map.</summary>
    public Vector3? InitialCameraPosition { get; init; }

    public static IEnumerable<RaidBossEventMap> SelectMaps(RaidBossLobbyFocusType viewMode, RaidBossEventLobbyInfo data) =>
        (data.Maps ?? []).Where(map => IsInList(map, viewMode));

    /// <summary>
    /// A map is available only while it has a free place: with a maximum of 10 members, it is
    /// listed at 9 but not at 10. Without a map type the comparison with null is false, so the map
    /// is left out.
    /// </summary>
    public static bool IsInList(RaidBossEventMap map, RaidBossLobbyFocusType viewMode) => viewMode switch
    {
        RaidBossLobbyFocusType.Active => map.IsActiveParticipant(),
        RaidBossLobbyFocusType.Available => !map.Joined && map.CanJoin() && map.MembersCount < map.MapType?.MaxMembers,
        RaidBossLobbyFocusType.Ended => map.Joined && (map.GotReward || !map.CanInteract()),
        _ => false,
    };

    protected override void GenerateElements()
    {
        RaidBossLobbyCache.RegisterUpdateCallback(OnMapChanged);
        var template = SafeUIUtils.LoadTemplateWithAspectRatio(GUITemplatePaths.RAIDBOSS_LOBBY_SCROLL_ITEM);
        for (var i = 0; i < Maps.Count; i++)
        {
            var row = CreateScrollElement(i, "RaidBossLobbyScrollItem", template);
            // Must be stored before UpdateRow, which looks the row up by map ID.
            rows[Maps[i].MapId] = row.GetComponent<LobbyScrollItemComponent>()!;
            UpdateRow(Maps[i]);
            AddChild(row, false);
        }
        ResetPosition();
        SortPosition();
        CheckVisible();
    }

    /// <summary>Moves the camera to its initial position when the rows have been positioned.</summary>
    protected override void OnCreateDelay()
    {
        base.OnCreateDelay();
        if (InitialCameraPosition is not { } cameraPosition)
            return;
        ViewCamera!.Transform.LocalPosition = cameraPosition;
        // The given position may lie outside this list's range, so the camera is moved back inside
        // before visibility is checked again.
        ViewCamera.MoveInsideEdges();
        CheckVisible();
    }

    protected override void OnDestroy()
    {
        RaidBossLobbyCache.UnregisterUpdateCallback(OnMapChanged);
        base.OnDestroy();
    }

    /// <summary>
    /// The tap handler captures the map passed here, so after an update the row opens the new map
    /// object.
    /// </summary>
    private void UpdateRow(RaidBossEventMap map) => rows[map.MapId].Initialize(
        map, map.OwnerPlayerId == eventPlayer.UserId, () => new RaidBossEventMapUIAction(eventPlayer, map).Perform(View.RootObject));

    private void OnMapChanged(RaidBossEventMap map)
    {
        // Changes are also reported for maps without a row, such as those beyond COUNT_PER_PAGE.
        if (rows.TryGetValue(map.MapId, out var row) && row.Exists())
            UpdateRow(map);
    }
}
