using System.Collections;
using System.Numerics;
using System.Text;
using Newtonsoft.Json.Linq;

namespace Tovari;

/// <summary>Helper methods for commands and their data. Client and server share them, so an invalid command fails in the same way on both.</summary>
public static class CommandUtils
{
    /// <summary>Returns the element's master id in the upper 32 bits and its cell in the lower 32.</summary>
    public static ulong PackMapElement(MapElement elem) => (ulong)(uint)elem.GetId() << 32 | (uint)elem.MapPosition;

    public static T GetMapElement<T>(Field field, ulong data) where T : MapElement => GetMapElement<T>(field, (int)data, (int)(data >> 32));

    /// <summary>Returns the element with this master id on this cell, updated to the current time.</summary>
    public static T GetMapElement<T>(Field field, int pos, int id) where T : MapElement
    {
        var element = field.Map.IsOnMap(pos % field.Map.Width, pos / field.Map.Width) ? field.GetMapElement(pos) : null;
        if (element?.GetId() == id && element is T found)
        {
            found.Synchronize();
            return found;
        }
        var reason = element?.GetId() == id ? $"not a {typeof(T)}" : $"invalid (actually {element?.GetId().ToString() ?? "null"})";
        LogService.LogError($"User {field.User} attempted to GetMapElement from id {id} at {pos}, which was {reason}");
        throw new VokCommonException("座標に対象の施設が存在しません。");
    }

    /// <summary>Returns the player's own card if the data refers to one, otherwise a new card that is made from the data.</summary>
    public static Card? GetCardFromData(Player? player, CardData? cardData)
    {
        if (cardData == null)
            return null;
        if (player?.Id == cardData.OwnerId && player.GetCardsBy(cardData.Id) is { } own)
            return own;
        var card = new Card();
        card.Deserialize(cardData);
        // Unlocks the copy: the lock only keeps the owner from using up the card by mistake.
        if (card.IsLock)
            card.ChangeLock();
        return card;
    }

    /// <summary>Returns null for the id −1, which stands for no card.</summary>
    public static Card? GetCard(Player player, long id) =>
        id == -1 ? null : player.GetCardsBy(id) ?? throw new VokCommonException("キャラが存在しません。");

    public static HashSet<Card?> GetCardSet(Player player, HashSet<long> ids) => [.. ids.Select(id => GetCard(player, id))];

    /// <summary>Returns the dictionary with the player's cards as keys instead of their ids.</summary>
    public static Dictionary<Card, T> GetCardDictionary<T>(Player player, Dictionary<long, T> baseDict) =>
        baseDict.ToDictionary(entry => GetCard(player, entry.Key)!, static entry => entry.Value);

    /// <summary>The inverse of <see cref="GetCardDictionary"/>.</summary>
    public static Dictionary<long, T> CreateCardDictionary<T>(Dictionary<Card, T> baseDict) =>
        baseDict.ToDictionary(static entry => entry.Key.Id, static entry => entry.Value);

    /// <summary>Returns the number of cards for each <see cref="Card.GetLongHash"/>.</summary>
    public static Dictionary<long, int> GetCardCountFromList(IEnumerable<Card>? list) =>
        (list ?? []).CountBy(static card => card.GetLongHash()).ToDictionary();

    /// <summary>If several cards have the same hash, the last one is used.</summary>
    public static Dictionary<long, Card> GetLongHashToCardDict(IEnumerable<Card>? list)
    {
        var cards = new Dictionary<long, Card>();
        foreach (var card in list ?? [])
            cards[card.GetLongHash()] = card;
        return cards;
    }

    public static Spell GetSpell(Player player, SpellLogicType type)
    {
        if (player.GetSpellBy(type) is { } spell)
            return spell;
        LogService.LogError("Don't have spell type: " + type);
        throw new VokCommonException("その魔法を所持していません。");
    }

    public static Quest GetQuest(Player player, int questId)
    {
        player.QuestData.RefreshQuests(false);
        return player.QuestData.GetQuest(questId) ?? throw new InvalidOperationException("Don't have quest " + questId);
    }

    /// <summary>Converts an array that is indexed by enum value to a dictionary, without the entries that are 0.</summary>
    public static Dictionary<T, int> GetEnumDictFromArray<T>(int[] arr) where T : struct, Enum
    {
        var amounts = new Dictionary<T, int>();
        for (var i = 0; i < arr.Length; i++)
        {
            if (arr[i] != 0)
                amounts.Add((T)Enum.ToObject(typeof(T), i), arr[i]);
        }
        return amounts;
    }

    /// <summary>
    /// The inverse of <see cref="GetEnumDictFromArray"/>. The array ends with the last enum value that has an amount, but has at least one element.
    /// </summary>
    public static int[] GetArrayFromEnumDict<T>(Dictionary<T, int> dict) where T : struct, Enum
    {
        var amounts = dict.Where(static entry => entry.Value != 0).Select(static entry => (Index: Convert.ToInt32(entry.Key), entry.Value)).ToList();
        var arr = new int[amounts.Select(static entry => entry.Index).DefaultIfEmpty().Max() + 1];
        foreach (var (index, value) in amounts)
            arr[index] = value;
        return arr;
    }

    /// <summary>
    /// Replaces each number in the array, except the first, by its difference from the expected number, which is the previous one plus
    /// <paramref name="expectedDiff"/>.
    /// </summary>
    public static void ArrayToDiffArray<T>(T[] arr, T expectedDiff) where T : IBinaryInteger<T>
    {
        for (var i = arr.Length - 1; i > 0; i--)
            arr[i] -= arr[i - 1] + expectedDiff;
    }

    /// <summary>The inverse of <see cref="ArrayToDiffArray"/>.</summary>
    public static void DiffArrayToArray<T>(T[] arr, T expectedDiff) where T : IBinaryInteger<T>
    {
        for (var i = 1; i < arr.Length; i++)
            arr[i] += arr[i - 1] + expectedDiff;
    }

    public static bool AreArraysEqual(int[] a, int[] b) => a.AsSpan().SequenceEqual(b);

    public static bool AreArraysEqual(Card[] a, Card[] b) => a.Length == b.Length && a.Zip(b).All(static pair => Card.AreEqual(pair.First, pair.Second));

    public static bool AreListEqual<T>(List<T> a, List<T> b) => a.SequenceEqual(b);

    public static bool AreArraysEqualOrGreater(int[] big, int[] small) =>
        big.Length == small.Length && big.Zip(small).All(static pair => pair.First >= pair.Second);

    /// <summary>Returns true also if both are null.</summary>
    public static bool AreDictionariesEqual<T1, T2>(Dictionary<T1, T2>? a, Dictionary<T1, T2>? b) where T1 : notnull
    {
        if (a == null || b == null)
            return a == b;
        return a.Count == b.Count && a.All(entry => b.TryGetValue(entry.Key, out var value) && Equals(entry.Value, value));
    }

    public static string ArrayToString<T>(T[]? arr) => SequenceToString(arr);

    public static string ArrayToString<T>(T[,]? arr)
    {
        if (arr == null)
            return $"{typeof(T)}[null]";
        var text = new StringBuilder($"{typeof(T)}[{arr.GetLength(0)},{arr.GetLength(1)}]:{{");
        for (var row = 0; row < arr.GetLength(0); row++)
        {
            text.Append('[');
            for (var column = 0; column < arr.GetLength(1); column++)
                text.Append(arr[row, column]?.ToString() ?? "null").Append(',');
            text.Append(']');
        }
        return text.Append("};").ToString();
    }

    public static string ListToString<T>(List<T>? arr) => SequenceToString(arr);

    public static string DictionaryToString<T1, T2>(Dictionary<T1, T2>? dict) where T1 : notnull
    {
        var text = new StringBuilder($"(Dictionary<{typeof(T1)},{typeof(T2)}>)");
        if (dict == null)
            return text.Append("[null]").ToString();
        text.Append($"(s:{dict.Count})");
        foreach (var (key, value) in dict)
            text.Append($"[{key}:{(value is IEnumerable parts ? string.Concat(parts.Cast<object?>()) : value)}]");
        return text.Append(';').ToString();
    }

    public static string DoubleDictionaryToString<T1, T2, T3>(Dictionary<T1, Dictionary<T2, T3>>? dict) where T1 : notnull where T2 : notnull
    {
        var text = new StringBuilder($"(Dictionary<{typeof(T1)},Dictionary<{typeof(T2)},{typeof(T3)}>>)");
        if (dict == null)
            return text.Append("[null]").ToString();
        foreach (var (key, value) in dict)
            text.Append($"[{key}:{DictionaryToString(value)}]");
        return text.Append(';').ToString();
    }

    public static bool JsonDataContainsKey(JToken? data, string key) => (data as JObject)?.ContainsKey(key) == true;

    private static string SequenceToString<T>(IReadOnlyCollection<T>? values) => values == null
        ? $"{typeof(T)}[null]"
        : $"{typeof(T)}[{values.Count}]:{{{string.Concat(values.Select(static value => (value?.ToString() ?? "null") + ","))}}};";
}
