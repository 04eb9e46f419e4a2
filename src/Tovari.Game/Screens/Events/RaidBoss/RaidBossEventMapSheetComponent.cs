using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>The sheet itself: pieces walk on it, and its boss feels every hit.</summary>
public class RaidBossEventMapSheetComponent : Component
{
    /// <summary>The part of the way that a piece goes in a second.</summary>
    private const float PACE = 5;

    private const float SHAKE_TIME = 0.5f;
    private const float SHAKE_WIDTH = 9;
    private const float SHAKES = 60;

    private int lastHp = -1;
    private float shakeRest;
    private Vector3 target;
    private Vector3 bossPlace;

    public SceneObject? mainBackground;
    public SceneObject? clearBackground;

    /// <summary>Stands at the chosen place.</summary>
    public SceneObject? ownPiece;

    /// <summary>One for each other member, as far as they reach.</summary>
    public SceneObject[] friendPieces = [];

    public SceneObject? boss;

    public SpriteWidget? bossFace;

    /// <summary>Tells how much the last hit took.</summary>
    public Label? damageLabel;

    public void UpdateSheet(IRaidBossEventUIView view)
    {
        var map = view.RaidBossEventMap!;
        mainBackground!.SetActive(map.IsAlive());
        clearBackground!.SetActive(!map.IsAlive());
        for (var i = 0; i < friendPieces.Length; i++)
            friendPieces[i].SetActive(i < map.MembersCount - 1);
        bossFace!.SpriteName = map.Hp * 2 < map.MaxHp ? "boss_angry" : "boss_calm";
        if (lastHp > map.Hp)
            Shake(lastHp - map.Hp);
        lastHp = map.Hp;
    }

    public void MoveTo(SceneObject place) => target = place.Transform.LocalPosition + new Vector3(-34, -16, 0);

    protected override void OnCreate()
    {
        (target, bossPlace) = (ownPiece!.Transform.LocalPosition, boss!.Transform.LocalPosition);
        damageLabel!.SceneObject.SetActive(false);
    }

    protected override void OnUpdate()
    {
        var piece = ownPiece!.Transform;
        piece.LocalPosition = Vector3.Lerp(piece.LocalPosition, target, Math.Min(1, PACE * World.Clock.Delta));
        if (shakeRest <= 0)
            return;
        shakeRest -= World.Clock.Delta;
        var strength = Math.Max(0, shakeRest / SHAKE_TIME);
        boss!.Transform.LocalPosition = bossPlace + new Vector3(MathF.Sin(shakeRest * SHAKES) * SHAKE_WIDTH * strength, 0, 0);
        if (shakeRest <= 0)
            damageLabel!.SceneObject.SetActive(false);
    }

    private void Shake(int damage)
    {
        shakeRest = SHAKE_TIME;
        damageLabel!.Text = "-" + damage;
        damageLabel.SceneObject.SetActive(true);
    }
}
