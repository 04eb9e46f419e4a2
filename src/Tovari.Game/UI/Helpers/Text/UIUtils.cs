using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>How everything that players read or see is written and named. This part has the table of texts and what belongs nowhere else.</summary>
public static partial class UIUtils
{
    public const int SORTING_ORDER_GROUP_BUTTON = -1;
    public const int SORTING_ORDER_FIELD = 0;
    public const int SORTING_ORDER_LOADING = 1;
    public const int SORTING_ORDER_ATTACKED = 2;
    public const int UIPANEL_DEPTH_REAR = 0;
    public const int UIPANEL_DEPTH_FRONT = 1;

    private const float InchesPerCentimetre = 0.3937f;

    /// <summary>Loads the texts that came with the program, unless there are some already.</summary>
    public static void LoadUIStrings()
    {
        if (!UIStrings.IsLoaded)
            UpdateUIStrings(isLocal: true);
    }

    /// <summary>Replaces all texts. A table with a mistake leaves the old ones.</summary>
    public static void UpdateUIStrings(bool isLocal) => Resources2.LoadTexts(isLocal);

    /// <summary>The text for the key, with the values in its places; null for an unknown key.</summary>
    public static string? GetUIString(string key, params object[] args) => UIStrings.Find(key, args);

    public static string AprilFools(string baseStr) => Player.IsAprilFoolsDay ? "0401_" + baseStr : baseStr;

    /// <summary>An empty text hides the label.</summary>
    public static void SetActiveAndText(Label? label, string? text)
    {
        if (!label.Exists())
            return;
        label.SceneObject.SetActive(!string.IsNullOrEmpty(text));
        label.Text = text;
    }

    /// <summary>Pixels for a length on the player's screen.</summary>
    public static float GetScreenDistanceByCenti(float distance) => Screen.PixelsPerCentimetre * distance;

    public static float GetScreenDistanceByInti(float distance) => Screen.PixelsPerCentimetre / InchesPerCentimetre * distance;

    /// <summary>The name that an object gets from its template's path.</summary>
    public static string GetObjectNameFromTemplateName(string templateName) => Resources2.GetObjectName(templateName);

    public static short GetShortHashFromInt(int hash) => (short)(hash >> 16 | hash);

    /// <summary>The place in the window that shows an object of a list with its own camera.</summary>
    public static Vector3 ConvertFromCameraScrollPosition(SceneObject onCameraScroll, SceneObject scrollParentOnMainView, Camera subviewCamera)
    {
        var pixel = subviewCamera.WorldToScreen(onCameraScroll.Transform.Position);
        var window = scrollParentOnMainView.GetComponentInParent<InterfaceRoot>(includeInactive: true)!.Camera!;
        var place = window.ScreenToWorld(pixel);
        return place with { Z = scrollParentOnMainView.Transform.Position.Z };
    }
}
