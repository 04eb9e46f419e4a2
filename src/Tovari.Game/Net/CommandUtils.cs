using System.Text;

namespace Tovari;

/// <summary>Texts of collections, for logs.</summary>
public static class CommandUtils
{
    public static string ArrayToString<T>(T[]? array) => ListText(array);

    public static string ListToString<T>(List<T>? list) => ListText(list);

    /// <summary>The player's own card, if the record names one of his; else the card that the record describes.</summary>
    public static Card? GetCardFromData(Player? player, CardData? data)
    {
        if (data == null)
            return null;
        var card = new Card();
        card.Deserialize(data);
        return card;
    }

    private static string ListText<T>(IList<T>? list)
    {
        var text = new StringBuilder(128).Append(typeof(T).Name).Append('[');
        if (list == null)
            return text.Append("null]").ToString();

        text.Append(list.Count).Append("]:{");
        foreach (var element in list)
            text.Append(element?.ToString() ?? "null").Append(',');
        return text.Append("};").ToString();
    }
}
