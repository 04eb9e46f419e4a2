using System.Numerics;
using Tovari.Engine;
using Velmora.RaidBossEvent;

namespace Tovari;

/// <summary>The picture of a raid map. Pieces move along its road, and the boss reacts to hits.</summary>
public class RaidBossEventMapSheetComponent : Component
{
    private const int FORT_COUNT = 3;

    /// <summary>Offset of the player's piece from its position on the road.</summary>
    private static readonly Vector3 ownPieceOffset = new(-62, -34, 0);

    /// <summary>Offsets of other players' pieces from their fort: the first piece at each fort, then the second.</summary>
    private static readonly Vector3[] friendPieceOffsets = [new(58, -48, 0), new(88, -34, 0)];

    /// <summary>Position from which other players' pieces hit the boss, relative to the end of the road.</summary>
    private static readonly Vector3 attackOffset = new(-84, -30, 0);

    /// <summary>The map's hit points at the last update; −1 before the first one.</summary>
    private int previousHp = -1;

    /// <summary>Index in <see cref="road"/> of the position where the player's piece is or goes; −1 before it is placed.</summary>
    private int ownPositionIndex = -1;

    /// <summary>Index in <see cref="friendPieces"/> at which the search for the next attacker begins.</summary>
    private int nextAttackerIndex;
    private ClipPlayer clipPlayer = null!;

    [TemplateField] private SceneObject mainBackground;
    [TemplateField] private SceneObject clearBackground;

    /// <summary>The start, the forts and the boss, in this order.</summary>
    [TemplateField] private SceneObject[] road = [];

    /// <summary>The player's piece, at the selected position.</summary>
    [TemplateField] private WalkingPieceComponent ownPiece;

    /// <summary>The pieces of other players who have joined the map. If there are more players than pieces, the rest isn't shown.</summary>
    [TemplateField] private WalkingPieceComponent[] friendPieces = [];

    /// <summary>Positions near the boss, where the other players' pieces wait for the final attack.</summary>
    [TemplateField] private SceneObject[] lastPlaces = [];
    [TemplateField] private SpriteWidget bossFace;

    /// <summary>The damage of the last hit.</summary>
    [TemplateField] private Label damageLabel;

    public void UpdateSheet(IRaidBossEventUIView view)
    {
        var map = view.RaidBossEventMap!;
        var isFirstUpdate = previousHp < 0;
        mainBackground.SetActive(map.IsAlive());
        clearBackground.SetActive(!map.IsAlive());
        ShowFriends(map.MembersCount - 1, isFirstUpdate);
        if (isFirstUpdate || previousHp <= map.Hp)
            bossFace.SpriteName = GetBossFaceSpriteName(map);
        else if (map.IsAlive())
            SendFriendToBoss(previousHp - map.Hp, GetBossFaceSpriteName(map));
        else
            ShowHit(previousHp - map.Hp, GetBossFaceSpriteName(map));
        if (!map.IsAlive() && previousHp != map.Hp)
            MoveFriendsToBoss(isFirstUpdate);
        previousHp = map.Hp;
    }

    public void MoveOwnPieceTo(SceneObject position)
    {
        var target = Array.IndexOf(road, position);
        if (ownPositionIndex < 0)
            ownPiece.PlaceAt(GetPosition(target) + ownPieceOffset);
        else if (ownPositionIndex != target)
            ownPiece.WalkAlong(GetPath(ownPositionIndex, target).Select(static stop => stop + ownPieceOffset));
        ownPositionIndex = target;
    }

    protected override void OnCreate() => clipPlayer = SceneObject.GetComponent<ClipPlayer>()!;

    /// <summary>Returns the boss's face, which depends on how many full quarters of the map's hit points are left.</summary>
    private static string GetBossFaceSpriteName(RaidBossEventMap map) => (map.Hp * 4L / Math.Max(1, map.MaxHp)) switch
    {
        >= 3 => "boss_calm",
        >= 1 => "boss_angry",
        _ => "boss_worried",
    };

    private Vector3 GetPosition(int index) => road[index].Transform.LocalPosition;

    private IEnumerable<Vector3> GetPath(int from, int to)
    {
        while (from != to)
            yield return GetPosition(from += Math.Sign(to - from));
    }

    /// <summary>Returns the index in <see cref="road"/> of the fort at which a piece from <see cref="friendPieces"/> rests.</summary>
    private int GetFortIndex(int friendIndex) => 1 + friendIndex % FORT_COUNT;

    private Vector3 GetRestPosition(int friendIndex) => GetPosition(GetFortIndex(friendIndex)) + friendPieceOffsets[friendIndex / FORT_COUNT];

    /// <summary>Shows the pieces of other players on the map. Pieces that appear later walk in from the start of the road.</summary>
    private void ShowFriends(int count, bool isFirstUpdate)
    {
        for (var i = 0; i < friendPieces.Length; i++)
        {
            var (piece, wasVisible) = (friendPieces[i], friendPieces[i].SceneObject.ActiveSelf);
            piece.SceneObject.SetActive(i < count);
            if (isFirstUpdate)
                piece.PlaceAt(GetRestPosition(i));
            else if (i < count && !wasVisible)
            {
                piece.PlaceAt(GetPosition(0));
                piece.WalkAlong([.. GetPath(0, GetFortIndex(i)).SkipLast(1), GetRestPosition(i)]);
            }
        }
    }

    /// <summary>Sends another player's piece to hit the boss and back. If no piece is free, shows the hit immediately.</summary>
    private void SendFriendToBoss(int damage, string face)
    {
        var attackerIndex = Enumerable.Range(nextAttackerIndex, friendPieces.Length).Select(i => i % friendPieces.Length)
            .FirstOrDefault(i => friendPieces[i].SceneObject.ActiveSelf && !friendPieces[i].IsWalking, -1);
        if (attackerIndex < 0)
        {
            ShowHit(damage, face);
            return;
        }
        nextAttackerIndex = attackerIndex + 1;
        var (piece, fort, bossIndex) = (friendPieces[attackerIndex], GetFortIndex(attackerIndex), road.Length - 1);
        piece.WalkAlong([.. GetPath(fort, bossIndex).SkipLast(1), GetPosition(bossIndex) + attackOffset], () =>
        {
            ShowHit(damage, face);
            piece.WalkAlong([.. GetPath(bossIndex, fort).SkipLast(1), GetRestPosition(attackerIndex)]);
        });
    }

    private void ShowHit(int damage, string face)
    {
        (bossFace.SpriteName, damageLabel.Text) = (face, "-" + UIUtils.ToAmount(damage));
        clipPlayer.Stop();
        clipPlayer.Play("Hit");
    }

    /// <summary>Moves the other players' pieces to the places where they wait for the final attack on the boss.</summary>
    private void MoveFriendsToBoss(bool isFirstUpdate)
    {
        for (var i = 0; i < friendPieces.Length; i++)
        {
            var position = lastPlaces[i].Transform.LocalPosition;
            if (isFirstUpdate)
                friendPieces[i].PlaceAt(position);
            else if (friendPieces[i].SceneObject.ActiveSelf)
                friendPieces[i].WalkAlong([position]);
        }
    }
}
