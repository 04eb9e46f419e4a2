using Tovari.Engine;

namespace Tovari;

/// <summary>The menu that unfolds on the home screen.</summary>
public partial class BuildSubMenuManager
{
    public static BuildSubMenuManager Instance => World.Current.State<BuildSubMenuManager>();

    /// <summary>Set while the menu is open.</summary>
    public Action? CloseHandler { get; set; }

    public void CloseSubMenu() => CloseHandler.Call();
}
