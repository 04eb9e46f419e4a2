/*
 * Takes a looping circle for a spell from the pool, places and scales it, then hands it to its
 * animator component, which closes it when the spell ends.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the circles of spells, scaled to their areas.</summary>
public class MagicEffectCreater : EffectCreater
{
    public void CreateMagicCircle(BattleSpell spell)
    {
        if (FieldComponent is not { } field)
            return;
        var circle = FXPool.GetInstance(GetEffectPath(spell.SpellType.SpellLogicType), ClipWrap.Loop, field.TransCache, true);
        circle.Transform.Position = field.GetWorldPositionFromFixedPointPosition(spell.Position);
        // The scale is the spell's area divided by the template's radius: 15 with a radius of 10
        // gives 1.5.
        circle.GetComponentInChildren<ChangeMagicScaleComponent>()?.ChangeScale(spell.SpellType.Area);
        // Subscribes the circle to the end of the spell; no reference is kept here to release it
        // later.
        circle.GetComponent<MagicAnimatorComponent>()?.SetStartAnimation(spell);
        SoundManager.PlaySpellSE(spell.SpellType, SpellSEType.Invoke);
    }

    private static string GetEffectPath(SpellLogicType type) => type switch
    {
        SpellLogicType.Heal => FXPrefabPaths.MAGIC_HEAL,
        SpellLogicType.Rage => FXPrefabPaths.MAGIC_RAGE,
        SpellLogicType.Flare => FXPrefabPaths.MAGIC_FLARE,
        SpellLogicType.Freeze => FXPrefabPaths.MAGIC_FREEZE,
        SpellLogicType.Jump => FXPrefabPaths.MAGIC_JUMP,
        _ => throw new InvalidOperationException("不明な魔法タイプ... " + type),
    };
}
