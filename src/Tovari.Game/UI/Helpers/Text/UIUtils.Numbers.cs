using System.Globalization;
using Tovari.Engine;
using Velmora;

namespace Tovari;

/// <summary>Formats numbers, colours and prices. Fonts for prices have icons of resources in place of some letters.</summary>
public static partial class UIUtils
{
    public const string WARNING_COLOR_STRING = "d31631";
    public const string WARNING_COLOR_STRING_2 = "b50c00";
    public const string OVER_COLOR_STRING = "E6341D";
    public const string GOOD_COLOR_STRING = "00ff00";
    public const string DISABLE_COLOR_STRING = "404040";

    public static readonly Color WARNING_COLOR = ColorCodeToColor(WARNING_COLOR_STRING);
    public static readonly Color WARNING_COLOR_2 = ColorCodeToColor(WARNING_COLOR_STRING_2);
    public static readonly Color CLEAR_COLOR = new(0.5f, 0.5f, 0.5f, 0);

    /// <summary>Tint that leaves pictures unchanged, like <see cref="Color.Neutral"/>.</summary>
    public static readonly Color ENABLED_COLOR = new(0.5f, 0.5f, 0.5f);
    public static readonly Color DISABLED_COLOR = Darken(ENABLED_COLOR);
    public static readonly Color ENABLED_COLOR_2 = new(1, 1, 1);
    public static readonly Color DISABLED_COLOR_2 = new(0.5f, 0.5f, 0.5f);
    public static readonly Color LABEL_WHITE_COLOR = new(1, 1, 1);
    public static readonly Color LABEL_WHITE_OUTLINE_COLOR = ColorCodeToColor("231B05");
    public static readonly Color LABEL_CRIMSON_COLOR = ColorCodeToColor("A60404");
    public static readonly Color LABEL_CRIMSON_OUTLINE_COLOR = ColorCodeToColor("FFFFFF");

    /// <summary>Tint for pictures of generals and abilities that aren't unlocked yet. The pictures remain recognisable.</summary>
    public static readonly Color LOCKED_COLOR = Darken(ENABLED_COLOR);

    /// <summary>
    /// Returns a darker colour for something that isn't available. It has a violet tint, because plain grey would turn gold into a muddy olive.
    /// </summary>
    public static Color Darken(Color color) => new(color.R * 0.8f, color.G * 0.71f, color.B * 0.94f, color.A);

    /// <summary>Formats an amount with thousands separators, such as 11,000.</summary>
    public static string ToAmount(long amount) => amount.ToString("#,##0", CultureInfo.InvariantCulture);

    /// <summary>Formats a number of items, such as ×3.</summary>
    public static string ToCount(long count) => "×" + ToAmount(count);

    public static string ToAveragePercentageString(decimal percentage) => percentage.ToString("0.##") + "%";

    public static string BytesToString(int i) => Math.Abs((long)i) switch
    {
        < 1 << 10 => i + " B",
        < 1 << 20 => $"{i / 1024.0:0.00} KB",
        < 1 << 30 => $"{i / 1048576.0:0.00} MB",
        _ => $"{i / 1073741824.0:0.00} GB",
    };

    /// <summary>Adds a plus sign to positive values, but not to 0.</summary>
    public static string ChangeValueDecoration(int value) => (value > 0 ? "+" : "") + value;

    public static string ChangeValueDecorationPlus(int value) => (value >= 0 ? "+" : "") + value;

    public static string ChangeValueDecorationPlus(float value) => (value >= 0 ? "+" : "") + value.ToString("#,##0.##", CultureInfo.InvariantCulture);

    /// <summary>Returns the level as shown to players, who count from 1 instead of 0.</summary>
    public static int GetDisplayLevel(MapElement element) => element.Level + 1;

    public static int GetDisplayLevel(MapElementMaster master) => master.Level + 1;

    public static int GetDisplayNextLevel(MapElement element) => element.Level + 2;

    public static string GetDisplayRequiredCastleLevel(MapElement element) => (element.Master.RequiredCastleLevel + 1).ToString();

    /// <summary>Returns one letter per star, for the fonts that show this letter as a star.</summary>
    public static string GetDisplayRarityNumber(int count) => new('s', count);

    public static string GetDisplayRarityNumber(CardType type) => GetDisplayRarityNumber((int)type.Rarity);

    /// <summary>Returns a letter for each of four stars. The evolution level of the spell determines how many stars shine.</summary>
    public static string GetDisplaySpellEvolutionLevelLabel(SpellType type) => new string('1', type.EvolutionLevel).PadRight(4, 's');

    public static string GetDisplayResourceType(ResourceType type) => NameUtils.GetDisplayName(type);

    /// <summary>Converts a colour code of six hexadecimal digits, with or without "#".</summary>
    public static Color ColorCodeToColor(string colorCode)
    {
        var code = colorCode.Replace("#", "");
        return CreateColorFromInt(ParseByte(0), ParseByte(2), ParseByte(4));

        int ParseByte(int at) => int.Parse(code.AsSpan(at, 2), NumberStyles.HexNumber);
    }

    public static Color CreateColorFromInt(int r, int g, int b) => new(r / 255f, g / 255f, b / 255f);

    /// <param name="enableColor">Whether to use the colour of the label instead of <paramref name="color"/>.</param>
    public static string GetColorLabelString(string label, bool enableColor, string color) => $"[{(enableColor ? "-" : color)}]{label}[-]";

    public static string SetLabelColor(string text, Color color)
        => $"[{(int)(color.R * 255):x2}{(int)(color.G * 255):x2}{(int)(color.B * 255):x2}]{text}[-]";

    public static string SetLabelColor(int value, Color color) => SetLabelColor(value.ToString(), color);

    /// <summary>Returns a colour that alternates smoothly between white and the given one, once per second.</summary>
    public static Color InterpolateColor(Color color) => Color.Lerp(Color.White, color, GetBackAndForthTime(0));

    public static string ToElementLabel(CardElement element) => element switch
    {
        CardElement.Fire => SetLabelColor("火属性", ColorCodeToColor("FE700A")),
        CardElement.Water => SetLabelColor("水属性", ColorCodeToColor("00FFFF")),
        CardElement.Forest => SetLabelColor("森属性", ColorCodeToColor("00FF00")),
        CardElement.Dark => SetLabelColor("闇属性", ColorCodeToColor("9400D3")),
        CardElement.Holy => SetLabelColor("光属性", ColorCodeToColor("F0E68C")),
        _ => throw new ArgumentException("未定義 " + element),
    };

    /// <summary>Returns the letter that the fonts for prices show as the icon of the resource.</summary>
    public static string ResourceTypeToFontType(ResourceType type) => ResourceKind.Find(type)?.IconLetter ?? "";

    public static string ToFontType(ItemBox.CategoryType type) => type == ItemBox.CategoryType.ConstructionTimeTicket ? "g" : "";

    /// <summary>Returns the name of a sprite, not a letter as <see cref="ResourceTypeToFontType"/> does.</summary>
    public static string GetFontIconName(ResourceType type) => ResourceKind.Find(type)?.RefillPriceIcon ?? "";

    public static string GetFontIconName(Item item)
        => "font_icon_" + (item.CategoryType == ItemBox.CategoryType.ResourceRecoveryItem
            ? Master<ResourceRecoveryItemType>.Get(item.TypeId).TextureName
            : item.TypeId.ToString());

    public static string GetResourceAmountString(int price, bool canAfford, string warningColor = WARNING_COLOR_STRING)
        => GetColorLabelString(ToAmount(price), canAfford, warningColor);

    /// <summary>Formats a price, preceded by the letter that the fonts for prices show as the icon of the resource.</summary>
    public static string GetResourceAmountStringForBitMap(ResourceType type, int price, bool canAfford, string warningColor = WARNING_COLOR_STRING)
        => ResourceTypeToFontType(type) + GetResourceAmountString(price, canAfford, warningColor);

    public static string GetResourceAmountStringForBitMap(ResourceType type, int price, string warningColor = WARNING_COLOR_STRING)
        => GetResourceAmountStringForBitMap(type, price, CanAfford(GameEnvironment.GetCurrentPlayer(), type, price), warningColor);

    public static string GetResourceAmountStringForBitMap(Pair<ResourceType, int> price, string warningColor)
        => GetResourceAmountStringForBitMap(price.t1, price.t2, warningColor);

    public static string GetResourceAmountStringForBitMap(Pair<ResourceType, int> price, bool canAfford)
        => GetResourceAmountStringForBitMap(price.t1, price.t2, canAfford);

    public static string GetResourceAmountStringForBitMap(Pair<ResourceType, int> price, bool canAfford, bool canUpgrade)
        => canUpgrade
            ? GetResourceAmountStringForBitMap(price, canAfford)
            : GetColorLabelString(ResourceTypeToFontType(price.t1) + ToAmount(price.t2), false, DISABLE_COLOR_STRING);

    /// <summary>Formats a price with a grey icon and a number in the normal colour.</summary>
    public static string GetDisableResourceAmountStringForBitMap(Pair<ResourceType, int> price)
        => GetColorLabelString(ResourceTypeToFontType(price.t1), false, DISABLE_COLOR_STRING) + GetColorLabelString(ToAmount(price.t2), true, "");

    public static string GetItemAmountStringForBitMap(ItemBox.CategoryType type, int price)
        => ToFontType(type) + GetColorLabelString(ToAmount(price), true, "");

    public static string GetResourcesAmountString(Player player, ResourceType type, int cost)
        => GetResourceAmountString(cost, CanAfford(player, type, cost));

    private static bool CanAfford(Player? player, ResourceType type, int price)
        => player?.Resources.GetResourceByType(type)?.CanAfford(price) ?? false;
}
