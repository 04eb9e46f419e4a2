namespace Tovari;

/// <summary>Converts between branches and their Japanese names.</summary>
public static class CardBranchExtension
{
    private const string ALL = "全て";

    private static readonly Dictionary<string, CardBranch> branches = new()
    {
        ["歩兵"] = CardBranch.Soldier,
        ["弓兵"] = CardBranch.Archer,
        ["重装歩兵"] = CardBranch.HeavySoldier,
        ["山賊"] = CardBranch.Bandit,
        ["破城槌"] = CardBranch.Ram,
        ["騎兵"] = CardBranch.Cavalry,
        ["弓騎兵"] = CardBranch.ArcheryCavalry,
        ["衛生兵"] = CardBranch.Medic,
        ["投石戦車"] = CardBranch.Catapult,
        ["戦象"] = CardBranch.WarElephant,
        ["魔道士"] = CardBranch.Mage,
        ["狂戦士"] = CardBranch.Berserker,
        ["重装騎兵"] = CardBranch.HeavyCavalry,
    };

    /// <summary>Returns null for a branch without a name.</summary>
    public static string? GetName(CardBranch branch) => branches.FirstOrDefault(entry => entry.Value == branch).Key;

    /// <summary>Returns false for an unknown name; the branch is then Soldier.</summary>
    public static bool CreateFrom(string? name, out CardBranch branch)
    {
        if (branches.TryGetValue(name ?? "", out branch))
            return true;
        branch = CardBranch.Soldier;
        return false;
    }

    /// <summary>
    /// Parses branch names, separated by commas without spaces. Returns false if one is unknown. The array is null if the text stands for all
    /// branches.
    /// </summary>
    public static bool CreateArrayFrom(string list, out CardBranch[]? branches)
    {
        branches = null;
        if (list == ALL)
            return true;
        var areKnown = true;
        branches = Array.ConvertAll(list.Split(','), name =>
        {
            areKnown &= CreateFrom(name, out var branch);
            return branch;
        });
        return areKnown;
    }
}

public static class CardInfluenceExtension
{
    /// <summary>Returns false for an unknown name; the influence is then Calvane.</summary>
    public static bool CreateFrom(string? name, out CardInfluence influence)
    {
        CardInfluence? found = name switch
        {
            "カルヴァーン" => CardInfluence.Calvane,
            "ヴェッサ" => CardInfluence.Vessa,
            "メリドーン" => CardInfluence.Meridorn,
            "クオール族" => CardInfluence.Quorr,
            _ => null,
        };
        influence = found.GetValueOrDefault();
        return found != null;
    }
}

public static class CardRarityExtension
{
    /// <summary>Returns the rank of the rarity, from 1 for C to 5 for SSR.</summary>
    public static int CompareSize(this CardRarity rarity) =>
        rarity <= CardRarity.SSR ? (int)rarity + 1 : throw new ArgumentException("not defined rarity: " + rarity);

    public static string ToRarityStars(this CardRarity rarity) => new('★', (int)rarity + 1);
}
