/*
 * Builds a clickable bubble that hovers over a building and selects that building when clicked.
 * The constructor derives both pictures from the building's type; the label also depends on
 * whether its value is full, and for barracks and ambush traps on whether access is limited.
 */
namespace Tovari;

/// <summary>A bubble with a notice above a building, for example that it is full.</summary>
public class BuildingNotificationUIAction : GUISharedViewAction<BuildingNotificationUIView>
{
    public BuildingNotificationUIAction(MapElementComponent component, bool isValueFull)
    {
        var type = component.MapElement!.MapType;
        View.PlaceAbove(component);
        Properties.Add(Picture("LabelSprite", GetLabelSpriteName(type, isValueFull)));
        Properties.Add(Picture("BackGround", GetBackBackGroundSpriteName(type)));
        OnClick("BackGround", () => component.BuildModeSelect());
    }

    /// <summary>
    /// False as well when there is no GameLogicComponent, so the normal pictures are then used.
    /// </summary>
    private bool IsAccessLimited => GameLogicComponent is { IsAccessLimited: true };

    /// <summary>
    /// Only the magic laboratory and the reinforcement castle react to isValueFull. Types not
    /// listed get an empty sprite name.
    /// </summary>
    public string GetLabelSpriteName(MapType type, bool isValueFull) => type switch
    {
        MapType.EvolutionLaboratory => "icon_fukidasi_text1",
        MapType.MagicLaboratory => isValueFull ? "icon_fukidasi_text_max" : "icon_fukidasi_text3",
        MapType.ReinforcementCastle => isValueFull ? "icon_fukidasi_text5" : "icon_fukidasi_text2",
        MapType.Barrack or MapType.TrapAmbush => IsAccessLimited ? "icon_fukidasi_barrack" : "icon_fukidasi_text4",
        _ => "",
    };

    /// <summary>
    /// The type pattern is evaluated before &amp;&amp;, so a barrack also needs limited access for
    /// the large background.
    /// </summary>
    public string GetBackBackGroundSpriteName(MapType type)
        => type is MapType.Barrack or MapType.TrapAmbush && IsAccessLimited ? "icon_fukidasi_large" : "icon_fukidasi_text";
}

public class BuildingNotificationUIView : GUIHoverView
{
    public BuildingNotificationUIView()
    {
        (IsTopMost, Size) = (true, 0.1f);
        TemplatePathList.Add(GUITemplatePaths.NOTIFICATION_HOVERVIEW);
    }
}
