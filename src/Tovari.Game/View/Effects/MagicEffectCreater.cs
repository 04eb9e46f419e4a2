/*
 * Shows a looping circle at a spell's position, plays the invoke sound, and gives the circle back
 * to the pool when the spell reports its end.
 */
using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>The circles of spells, as wide as they work.</summary>
public class MagicEffectCreater : EffectCreater
{
    /// <summary>The area, in cells, that the templates are drawn for.</summary>
    private const float DRAWN_AREA = 10;

    public void CreateMagicCircle(BattleSpell spell)
    {
        // Without a field, the sound is skipped too.
        if (FieldComponent is not { } field)
            return;
        var circle = FXPool.GetInstance(GetEffectPath(spell.SpellType.SpellLogicType), ClipWrap.Loop, field.TransCache, true);
        circle.Transform.Position = field.GetWorldPositionFromFixedPointPosition(spell.Position);
        // An area of 5 gives a scale of 0.5 on all axes.
        circle.Transform.LocalScale = new Vector3(spell.SpellType.Area / DRAWN_AREA);
        // The circle loops, so it needs this signal to end.
        spell.EndMagicEffectObservers += _ => FXPool.ReleaseInstance(circle);
        SoundManager.PlaySpellSE(spell.SpellType, SpellSEType.Invoke);
    }

    /// <summary>
    /// Heal gives "Effects/Battle/MAGIC_HEAL/MAGIC_HEAL.prefab"; a type not listed throws before a
    /// circle is requested.
    /// </summary>
    private static string GetEffectPath(SpellLogicType type) => type switch
    {
        SpellLogicType.Heal or SpellLogicType.Rage or SpellLogicType.Flare or SpellLogicType.Freeze or SpellLogicType.Jump =>
            string.Format("Effects/Battle/MAGIC_{0}/MAGIC_{0}.prefab", type.ToString().ToUpperInvariant()),
        _ => throw new InvalidOperationException("不明な魔法タイプ... " + type),
    };
}
