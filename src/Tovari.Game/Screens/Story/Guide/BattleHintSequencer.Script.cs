using System.Globalization;
using System.Xml;
using Tovari.Engine;

namespace Tovari;

/// <summary>The script: an XML file whose elements are played one after another.</summary>
public partial class BattleHintSequencer
{
    public const string SINGLE_STAGE_HINT_DATA_PATH = "Stories/StageStories/SinglePlayer/s$1.xml";
    public const string SUB_SINGLE_STAGE_HINT_DATA_PATH = "Stories/StageStories/SubSinglePlayer/$1/s$2.xml";
    public const string LIMITED_SINGLE_STAGE_HINT_DATA_PATH = "Stories/StageStories/LimitedSinglePlayer/$1/s$2.xml";

    /// <summary>An id that stands for all highlights. It can only be used to end them.</summary>
    private const string AllEffectsId = "all";

    /// <summary>Separates the script's id from a building's position if several buildings are highlighted together, as in "a@(3,4)".</summary>
    private const char IdSeparator = '@';

    public interface IBattleHintItem;

    public enum ScrollMode : byte
    {
        /// <summary>Moves the camera to the position and the zoom that the script gives.</summary>
        Manual,
        ZoomInCastle,
        ZoomOutCastle,
    }

    /// <param name="IsTalke">Whether a character says the text. If not, it is a message without a speaker.</param>
    public record TalkHintItem(bool IsTalke, string Name, string Pattern, string Text) : IBattleHintItem
    {
        public NavigationTextInfo CreateNavigationTextInfo() => new(
            IsTalke ? NavigationUIView.ViewPosition.CHARA : NavigationUIView.ViewPosition.LEFT, Name, Pattern, Text.Replace("\\n", "\n"),
            IsUseBackScreen: false, BlockInput: true, DarkenBackScreen: false, PickupObjectName: "");
    }

    /// <param name="Rate">The zoom, from 0 (nearest) to 100 (farthest).</param>
    public record ScrollHintItem(ScrollMode Mode = ScrollMode.Manual, int Rate = 100, int X = 0, int Y = 0, bool Wait = true) : IBattleHintItem
    {
        public const int DEFAULT_ZOOM_IN_RATE = 30;
        public const int DEFAULT_ZOOM_OUT_RATE = 70;
    }

    /// <param name="ArrowLeft">Offset of the arrow along the x axis, in world coordinates.</param>
    public record StartEffectHintItem(string Id, int X, int Y, bool Blink, bool Arrow, int ArrowLeft, int ArrowTop) : IBattleHintItem;

    /// <summary>Highlights all buildings whose upper left cell is in a rectangle.</summary>
    /// <param name="IsFill">Whether the whole rectangle counts, not only its border.</param>
    public record StartEffectsHintItem(
        string Id, int StartX, int StartY, int EndX, int EndY, bool IsFill, bool Blink, bool Arrow, int ArrowLeft, int ArrowTop) : IBattleHintItem;

    public record EndEffectHintItem(string Id) : IBattleHintItem;

    /// <summary>Returns the path of a stage's script, or null for kinds of stages without scripts.</summary>
    internal static string? GetScriptPath(CampaignData.Stage stage) => stage.stageCategory switch
    {
        CampaignData.StageCategory.SingleStage => SINGLE_STAGE_HINT_DATA_PATH.Replace("$1", stage.id.ToString()),
        CampaignData.StageCategory.SideStory => ReplacePathPlaceholders(SUB_SINGLE_STAGE_HINT_DATA_PATH, stage),
        CampaignData.StageCategory.LimitedStory => ReplacePathPlaceholders(LIMITED_SINGLE_STAGE_HINT_DATA_PATH, stage),
        _ => null,
    };

    /// <summary>Converts an XML element to an item. Returns null if the element's name is unknown.</summary>
    internal static IBattleHintItem? ReadItem(XmlElement element) => element.Name switch
    {
        "talk" => GetTalkHintItem(element),
        "message" => GetMessageHintItem(element),
        "scroll" => GetScrollHintItem(element),
        "starteffect" => GetStartEffectHintItem(element),
        "starteffects" => GetStartEffectsHintItem(element),
        "endeffect" => GetEndEffectHintItem(element),
        _ => null,
    };

    private static string ReplacePathPlaceholders(string path, CampaignData.Stage stage) => path.Replace("$1", stage.areaId.ToString()).Replace("$2", stage.id.ToString());

    private static TalkHintItem GetTalkHintItem(XmlElement element)
        => new(true, element.GetAttribute("name"), element.GetAttribute("pattern"), element.InnerText);

    private static TalkHintItem GetMessageHintItem(XmlElement element) => new(false, "", "", element.InnerText);

    private static ScrollHintItem GetScrollHintItem(XmlElement element) => new(
        XmlElementUtility.GetAttributeByEnum(element, "mode", false, ScrollMode.Manual),
        GetNumber(element, "rate"), GetNumber(element, "x"), GetNumber(element, "y"), !GetFlag(element, "nowait"));

    private static StartEffectHintItem GetStartEffectHintItem(XmlElement element) => new(
        GetEffectId(element, "startEffect"), GetNumber(element, "x", true), GetNumber(element, "y", true),
        GetFlag(element, "blink"), GetFlag(element, "arrow"), GetNumber(element, "arrowleft"), GetNumber(element, "arrowtop"));

    private static StartEffectsHintItem GetStartEffectsHintItem(XmlElement element)
    {
        var id = GetEffectId(element, "startEffects");
        var (x1, x2) = (GetNumber(element, "start_x", true), GetNumber(element, "end_x", true));
        var (y1, y2) = (GetNumber(element, "start_y", true), GetNumber(element, "end_y", true));
        return new StartEffectsHintItem(
            id, Math.Min(x1, x2), Math.Min(y1, y2), Math.Max(x1, x2), Math.Max(y1, y2), GetFlag(element, "isFill"),
            GetFlag(element, "blink"), GetFlag(element, "arrow"), GetNumber(element, "arrowleft"), GetNumber(element, "arrowtop"));
    }

    private static EndEffectHintItem GetEndEffectHintItem(XmlElement element) => new(element.GetAttribute("id"));

    private static string GetEffectId(XmlElement element, string name)
        => element.GetAttribute("id") is var id && id != AllEffectsId && !id.Contains(IdSeparator)
            ? id
            : throw new InvalidDataException($"{name}の読み込みに失敗。{id}はIdとして使えません。");

    private static int GetNumber(XmlElement element, string key, bool required = false) => XmlElementUtility.GetAttributeByInt32(element, key, required, 0);

    private static bool GetFlag(XmlElement element, string key) => XmlElementUtility.GetAttributeByBool(element, key, false, false);

    private void LoadHintData(string path)
    {
        if (Resources2.Load<TextAsset>(path, allowNull: true) is not { } script)
            return;
        var document = new XmlDocument();
        document.LoadXml(script.Text);
        Resources2.Release(script);
        items.AddRange(document.DocumentElement!.ChildNodes.OfType<XmlElement>().Select(ReadItem).OfType<IBattleHintItem>());
    }

    /// <summary>Reads attributes. An invalid number counts as 0 and an invalid flag as false, whatever the default value is.</summary>
    public static class XmlElementUtility
    {
        public static int GetAttributeByInt32(XmlElement element, string key, bool required, int defaultValue)
            => Find(element, key, required) is { } text
                ? int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number : 0
                : defaultValue;

        public static bool GetAttributeByBool(XmlElement element, string key, bool required, bool defaultValue)
            => Find(element, key, required) is { } text ? bool.TryParse(text, out var flag) && flag : defaultValue;

        /// <summary>Throws an exception if the attribute's value is an unknown name.</summary>
        public static T GetAttributeByEnum<T>(XmlElement element, string key, bool required, T defaultValue) where T : struct, Enum
            => Find(element, key, required) is { } text ? Enum.Parse<T>(text) : defaultValue;

        public static string CreateNotOptinalErrorMessage(XmlElement element, string key)
            => $"Element \"{element.Name}\" is required attribute \"{key}\".";

        private static string? Find(XmlElement element, string key, bool required)
        {
            if (element.HasAttribute(key))
                return element.GetAttribute(key);
            return required ? throw new InvalidDataException(CreateNotOptinalErrorMessage(element, key)) : null;
        }
    }
}
