using System.Reflection;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Numbers for the actions of buttons in templates and of links on news pages. Numbers without a registered action have no effect.
/// </summary>
public enum UIActionType : byte
{
    CloseThisPopupWindowUIAction = 1,
    PopupMenuTestUIAction = 2,
    FriendMenuUIAction = 3,
    ShopMenuUIAction = 4,
    SpecialMenuUIAction = 5,
    CardMenuUIAction = 6,
    AttackMenuUIAction = 8,
    GachaMenuUIAction = 9,
    CloseAllWindowUIAction = 10,
    BackWindowUIAction = 11,
    CloseAllPopupViewUIAction = 13,
    MessageMenuUIAction = 15,
    InputUserNameUIAction = 16,
    NewsWebViewUIAction = 17,
    NotificationLabelUIAction = 19,
    DeleteAllFilesUIAction = 20,
    ResourcesCheatUIAction = 21,
    OthersMenuUIAction = 22,
    GemShopUIAction = 23,
    QuestUIAction = 24,
    TimeLineUIAction = 25,
    GoldCheatUIAction = 26,
    WheatCheatUIAction = 27,
    MilkCheatUIAction = 28,
    GemsCheatUIAction = 29,
    GeneralUIAction = 30,
    DirectReplayUIAction = 31,
    SupportVisitUIAction = 32,
    MaintCloseButton = 34,
    DirectMessageUIAction = 35,
    CheatAddCardUIAction = 36,
    StorageUIAction = 37,
    StoryIndexUIAction = 38,
    EventUIAction = 39,
    CardAbilityMaterialBoxUIAction = 40,
    RaidBossEventDebugMenuUIAction = 41,
    ItemsBoxUIAction = 42,
    PrizeShopUIAction = 43,
}

/// <summary>
/// Registers an action under its number. Can be applied to an action class with a parameterless constructor or, in an action class, to a public
/// static method without parameters that creates the action.
/// </summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Method)]
public sealed class UIActionAttribute(UIActionType type) : Attribute
{
    public UIActionType Type { get; } = type;

    /// <summary>Whether news pages can perform the action, too. Only for menus, because the pages can come from a server.</summary>
    public bool AllowedInNewsPages { get; init; }
}

/// <summary>
/// Performs one of the numbered actions when the button on its object is clicked. The object is passed to the action as its sender.
/// </summary>
public class VKUIActionCallerComponent : UniqueMonoBehaviour
{
    private static readonly HashSet<int> PlayCloseSoundSet =
    [
        (int)UIActionType.BackWindowUIAction,
        (int)UIActionType.CloseThisPopupWindowUIAction,
        (int)UIActionType.CloseAllPopupViewUIAction,
        (int)UIActionType.CloseAllWindowUIAction,
    ];

    /// <summary>For each action number, a method that creates the action; null until <see cref="InitializeControllers"/> is called.</summary>
    private static Dictionary<int, (Func<GUIController> Make, bool AllowedInNewsPages)>? controllers;

    [TemplateField] public UIActionType action;

    /// <summary>Finds all registered actions. Only the first call has an effect.</summary>
    public static void InitializeControllers()
    {
        if (controllers != null)
            return;
        var found = new Dictionary<int, (Func<GUIController>, bool)>(30);
        foreach (var type in typeof(GUIController).Assembly.GetTypes())
        {
            if (type.GetCustomAttribute<UIActionAttribute>(inherit: false) is { } typeAttribute)
                found.Add((int)typeAttribute.Type, (() => (GUIController)Activator.CreateInstance(type)!, typeAttribute.AllowedInNewsPages));
            if (!type.IsAssignableTo(typeof(GUIController)))
                continue;
            foreach (var method in type.GetMethods(BindingFlags.Static | BindingFlags.Public | BindingFlags.DeclaredOnly))
            {
                if (method.GetCustomAttribute<UIActionAttribute>() is { } methodAttribute)
                    found.Add((int)methodAttribute.Type, (method.CreateDelegate<Func<GUIController>>(), methodAttribute.AllowedInNewsPages));
            }
        }
        controllers = found;
    }

    /// <summary>Performs the action with the given number, or logs a warning if none is registered.</summary>
    public static void Perform(int type, SceneObject? sender)
    {
        InitializeControllers();
        if (controllers!.TryGetValue(type, out var entry))
            entry.Make().Perform(sender);
        else
            LogService.LogWarning("未登録のアクション: " + (UIActionType)type);
    }

    public static bool IsAllowedInNewsPages(int type)
    {
        InitializeControllers();
        return controllers!.TryGetValue(type, out var entry) && entry.AllowedInNewsPages;
    }

    /// <summary>Returns whether the button has a numbered action that closes windows or popups. Such buttons play another sound.</summary>
    public static bool IsCloseAction(VKUIButtonComponent button)
        => button.SceneObject.GetComponentInChildren<VKUIActionCallerComponent>() is { } caller && PlayCloseSoundSet.Contains((int)caller.action);

    public void OnClickInternal() => Perform((int)action, SceneObject);
}
