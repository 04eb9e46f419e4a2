using System.Numerics;
using Tovari.Engine;
using Velmora.RaidBossEvent;

namespace Tovari;

/// <summary>The sheet itself: pieces hop along its road, and its boss feels every hit.</summary>
public class RaidBossEventMapSheetComponent : Component
{
    private const int FORTS = 3;

    /// <summary>Where the own piece stands beside a place.</summary>
    private static readonly Vector3 ownStep = new(-62, -34, 0);

    /// <summary>Where friends stand beside a fort: first one at each, then second ones.</summary>
    private static readonly Vector3[] friendSteps = [new(58, -48, 0), new(88, -34, 0)];

    /// <summary>From where a friend hits the boss.</summary>
    private static readonly Vector3 reach = new(-84, -30, 0);

    private int lastHp = -1;
    private int ownPlace = -1;
    private int nextAttacker;
    private ClipPlayer clips = null!;

    [TemplateField] private SceneObject mainBackground;
    [TemplateField] private SceneObject clearBackground;

    /// <summary>The start, the forts and the boss.</summary>
    [TemplateField] private SceneObject[] road = [];

    /// <summary>Stands at the chosen place.</summary>
    [TemplateField] private WalkingPieceComponent ownPiece;

    /// <summary>One for each other member, as far as they reach.</summary>
    [TemplateField] private WalkingPieceComponent[] friendPieces = [];

    /// <summary>Where they gather for the last assault.</summary>
    [TemplateField] private SceneObject[] lastPlaces = [];
    [TemplateField] private SpriteWidget bossFace;

    /// <summary>Tells how much the last hit took.</summary>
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

    /// <summary>He begins merrily, boils when it gets serious, and in the end he would rather be elsewhere.</summary>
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

    /// <summary>Who comes while the player looks walks in from the start.</summary>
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

    /// <summary>A friend runs to the boss and back. When none is free, the boss feels it at once.</summary>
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
