using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Helper methods for the user interface. This file loads the table of texts, and contains the methods that belong to no other topic.
/// </summary>
public static partial class UIUtils
{
    public const int SORTING_ORDER_GROUP_BUTTON = -1;
    public const int SORTING_ORDER_FIELD = 0;
    public const int SORTING_ORDER_LOADING = 1;
    public const int SORTING_ORDER_ATTACKED = 2;
    public const int UIPANEL_DEPTH_REAR = 0;
    public const int UIPANEL_DEPTH_FRONT = 1;

    private const float InchesPerCentimetre = 0.3937f;

    public static void LoadUIStrings()
    {
        if (!UIStrings.IsLoaded)
            UpdateUIStrings(isLocal: true);
    }

    /// <summary>Replaces all texts. If the new table has an error, the old texts remain.</summary>
    public static void UpdateUIStrings(bool isLocal) => Resources2.LoadTexts(isLocal);

    /// <summary>Returns the text for the key with the arguments inserted, or null if the key is unknown.</summary>
    public static string? GetUIString(string key, params object[] args) => UIStrings.Find(key, args);

    public static string AprilFools(string baseStr) => Player.IsAprilFoolsDay ? "0401_" + baseStr : baseStr;

    /// <summary>Sets the text of a label. Shows the label only if the text isn't empty.</summary>
    public static void SetActiveAndText(Label? label, string? text)
    {
        if (!label.Exists())
            return;
        label.SceneObject.SetActive(!string.IsNullOrEmpty(text));
        label.Text = text;
    }

    /// <summary>Converts centimetres on the player's screen to pixels.</summary>
    public static float GetScreenDistanceByCenti(float distance) => Screen.PixelsPerCentimetre * distance;

    /// <summary>Converts inches on the player's screen to pixels.</summary>
    public static float GetScreenDistanceByInti(float distance) => Screen.PixelsPerCentimetre / InchesPerCentimetre * distance;

    /// <summary>Returns the name of the template's file, without folder and extension.</summary>
    public static string GetObjectNameFromTemplateName(string templateName) => Resources2.GetObjectName(templateName);

    public static short GetShortHashFromInt(int hash) => (short)(hash >> 16 | hash);

    /// <summary>Returns the world position in the main UI that appears at the same pixel as an object of a list with its own camera.</summary>
    public static Vector3 ConvertFromCameraScrollPosition(SceneObject onCameraScroll, SceneObject scrollParentOnMainView, Camera subviewCamera)
    {
        var pixel = subviewCamera.WorldToScreen(onCameraScroll.Transform.Position);
        var window = scrollParentOnMainView.GetComponentInParent<InterfaceRoot>(includeInactive: true)!.Camera!;
        var position = window.ScreenToWorld(pixel);
        return position with { Z = scrollParentOnMainView.Transform.Position.Z };
    }
}
