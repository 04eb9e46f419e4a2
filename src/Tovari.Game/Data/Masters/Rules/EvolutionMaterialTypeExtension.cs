/*
 * Looks up the display name of a material kind.
 */
namespace Tovari;

public static partial class EvolutionMaterialTypeExtension
{
    private const string UNKNOWN = "？？？？";

    public static string GetName(EvolutionMaterialKind kind)
    {
        // The first record of the kind decides; a null name becomes empty text.
        if (Master<EvolutionMaterialType>.GetList().Find(type => type.MaterialKind == kind) is { } first)
            return first.MaterialKindName ?? "";
        LogService.LogError("Masterに存在しないType:" + kind);
        return UNKNOWN;
    }
}
