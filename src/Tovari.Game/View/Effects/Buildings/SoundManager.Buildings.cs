/*
 * Chooses sounds by building material. A hit combines the material with the attacker's branch,
 * while destruction depends on the building alone.
 */
using Tovari;

namespace Velmora;

/// <summary>Plays the sounds of hits on buildings and of their destruction, which depend on the material.</summary>
public static partial class SoundManager
{
    /// <param name="damageType">The material of the building.</param>
    public static void PlayDamageByBuildingDamageEffectType(BuildingMaterialType damageType, CardBranch attackerBranch)
    {
        // Any other material, including NONE, leaves the sound null, so nothing is played.
        BranchSEType? sound = damageType switch
        {
            BuildingMaterialType.STONE => BranchSEType.AddDamageStone,
            BuildingMaterialType.WOOD => BranchSEType.AddDamageWood,
            BuildingMaterialType.STONE_AND_WOOD => BranchSEType.AddDamageStoneAndWood,
            _ => null,
        };
        if (sound is { } type)
            PlayBranchSE(attackerBranch, type, null, null);
    }

    public static void PlayCrashMapelement(MapElement mapElement)
    {
        // These elements return before any clip is chosen.
        if (mapElement is HQ or Trap)
            return;
        // Castle is tested first, so its material is never looked up. Mixed material shares the
        // stone clip, and an unlisted material falls back to BuildCrash.
        PlayCommonSE(mapElement is Castle ? SEClips.CastleCrash : BuildingDamageEffectTypeExtension.GetCrashEffectType(mapElement) switch
        {
            BuildingMaterialType.NONE => SEClips.NoSound,
            BuildingMaterialType.STONE or BuildingMaterialType.STONE_AND_WOOD => SEClips.BuildCrashStone,
            BuildingMaterialType.WOOD => SEClips.BuildCrashWood,
            _ => SEClips.BuildCrash,
        });
    }
}
