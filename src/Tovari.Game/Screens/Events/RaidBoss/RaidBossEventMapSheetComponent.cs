using System.Numerics;
using Tovari.Engine;
using Velmora.RaidBossEvent;

namespace Tovari;

/// <summary>The picture of a raid map. Pieces move along its road, and the boss reacts to hits.</summary>
public class RaidBossEventMapSheetComponent : Component
{
    private const int FORTS = 3;

    /// <summary>Offset of the player's piece from its position on the road.</summary>
    private static readonly Vector3 ownStep = new(-62, -34, 0);

    /// <summary>Offsets of friends' pieces from their fort: the first piece at each fort, then the second.</summary>
    private static readonly Vector3[] friendSteps = [new(58, -48, 0), new(88, -34, 0)];

    /// <summary>Position from which a friend's piece hits the boss, relative to him.</summary>
    private static readonly Vector3 reach = new(-84, -30, 0);

    private int lastHp = -1;
    private int ownPlace = -1;
    private int nextAttacker;
    private ClipPlayer clips = null!;

    [TemplateField] private SceneObject mainBackground;
    [TemplateField] private SceneObject clearBackground;

    /// <summary>The start, the forts and the boss.</summary>
    [TemplateField] private SceneObject[] road = [];

    /// <summary>The player's piece, at the selected position.</summary>
    [TemplateField] private WalkingPieceComponent ownPiece;

    /// <summary>One piece per other member. If there are more members, the rest isn't shown.</summary>
    [TemplateField] private WalkingPieceComponent[] friendPieces = [];

    /// <summary>Positions of the friends' pieces before the final attack.</summary>
    [TemplateField] private SceneObject[] lastPlaces = [];
    [TemplateField] private SpriteWidget bossFace;

    /// <summary>The damage of the last hit.</summary>
    [TemplateField] private Label damageLabel;

    public void UpdateSheet(IRaidBossEventUIView view)
    {
        var map = view.RaidBossEventMap!;
        var isFirst = lastHp < 0;
        mainBackground.SetActive(map.IsAlive());
        clearBackground.SetActive(!map.IsAlive());
        ShowFriends(map.MembersCount - 1, isFirst);
        if (isFirst || lastHp <= map.Hp)
            bossFace.SpriteName = GetFace(map);
        else if (map.IsAlive())
            SendFriend(lastHp - map.Hp, GetFace(map));
        else
            Hit(lastHp - map.Hp, GetFace(map));
        if (!map.IsAlive() && lastHp != map.Hp)
            Gather(isFirst);
        lastHp = map.Hp;
    }

    public void MoveTo(SceneObject place)
    {
        var target = Array.IndexOf(road, place);
        if (ownPlace < 0)
            ownPiece.Put(GetPlace(target) + ownStep);
        else if (ownPlace != target)
            ownPiece.Go(GetWay(ownPlace, target).Select(static stop => stop + ownStep));
        ownPlace = target;
    }

    protected override void OnCreate() => clips = SceneObject.GetComponent<ClipPlayer>()!;

    private static string GetFace(RaidBossEventMap map) => (map.Hp * 4L / Math.Max(1, map.MaxHp)) switch
    {
        >= 3 => "boss_calm",
        >= 1 => "boss_angry",
        _ => "boss_worried",
    };

    private Vector3 GetPlace(int index) => road[index].Transform.LocalPosition;

    private IEnumerable<Vector3> GetWay(int from, int to)
    {
        while (from != to)
            yield return GetPlace(from += Math.Sign(to - from));
    }

    private int GetFort(int friend) => 1 + friend % FORTS;

    private Vector3 GetCamp(int friend) => GetPlace(GetFort(friend)) + friendSteps[friend / FORTS];

    /// <summary>Shows the pieces of the other members. Members who join while the map is open walk in from the start.</summary>
    private void ShowFriends(int count, bool isFirst)
    {
        for (var i = 0; i < friendPieces.Length; i++)
        {
            var (piece, wasThere) = (friendPieces[i], friendPieces[i].SceneObject.ActiveSelf);
            piece.SceneObject.SetActive(i < count);
            if (isFirst)
                piece.Put(GetCamp(i));
            else if (i < count && !wasThere)
            {
                piece.Put(GetPlace(0));
                piece.Go([.. GetWay(0, GetFort(i)).SkipLast(1), GetCamp(i)]);
            }
        }
    }

    /// <summary>Sends a friend's piece to hit the boss and back. If no piece is free, shows the hit immediately.</summary>
    private void SendFriend(int damage, string face)
    {
        var attacker = Enumerable.Range(nextAttacker, friendPieces.Length).Select(i => i % friendPieces.Length)
            .FirstOrDefault(i => friendPieces[i].SceneObject.ActiveSelf && !friendPieces[i].IsWalking, -1);
        if (attacker < 0)
        {
            Hit(damage, face);
            return;
        }
        nextAttacker = attacker + 1;
        var (piece, fort, goal) = (friendPieces[attacker], GetFort(attacker), road.Length - 1);
        piece.Go([.. GetWay(fort, goal).SkipLast(1), GetPlace(goal) + reach], () =>
        {
            Hit(damage, face);
            piece.Go([.. GetWay(goal, fort).SkipLast(1), GetCamp(attacker)]);
        });
    }

    private void Hit(int damage, string face)
    {
        (bossFace.SpriteName, damageLabel.Text) = (face, "-" + UIUtils.ToAmount(damage));
        clips.Stop();
        clips.Play("Hit");
    }

    private void Gather(bool isFirst)
    {
        for (var i = 0; i < friendPieces.Length; i++)
        {
            var place = lastPlaces[i].Transform.LocalPosition;
            if (isFirst)
                friendPieces[i].Put(place);
            else if (friendPieces[i].SceneObject.ActiveSelf)
                friendPieces[i].Go([place]);
        }
    }
}
