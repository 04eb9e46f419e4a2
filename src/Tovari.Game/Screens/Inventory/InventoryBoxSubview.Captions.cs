/*
 * Derives the caption to show from the time since refreshTime, and rewrites icons only when the
 * caption or its opacity changes. UpdateText is called back by the UpdateCallerComponent and again
 * when scrolling ends, and compares with curLabelFunc and prevAlpha, which hold what it last
 * applied. The scroll callbacks record in inScreenObjectFlags which icons it has to touch.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Updates the captions below the icons. If there are several per icon, they alternate every two seconds.</summary>
public abstract partial class InventoryBoxSubview<T>
{
    // These times must match UIUtils.GetBackAndForthPlusMaxedTime, which returns the opacity of the captions.
    private const float FadeSeconds = 0.25f;
    /// <summary>
    /// With two captions, FadeSeconds moves each change forward: index 0 lasts until 1.75 s, index
    /// 1 until 3.75 s, then 0 returns.
    /// </summary>
    private const float CaptionSeconds = 2;

    protected readonly List<Func<T, string>> labelFunc = [];

    private readonly Dictionary<SceneObject, bool> inScreenObjectFlags = [];
    private float refreshTime;
    private float prevAlpha = 1;
    private Func<T, string>? curLabelFunc;

    /// <summary>Starts changing the captions automatically.</summary>
    public void InitializeUpdateComponent()
    {
        ContentObject!.GetOrAddComponent<UpdateCallerComponent>().Callback = UpdateText;
        refreshTime = Time.Now;
    }

    public void UpdateText()
    {
        if (labelFunc.Count == 0)
            return;
        // Keeps the elapsed time from being negative, which could give a negative index into
        // labelFunc.
        refreshTime = Math.Min(refreshTime, Time.Now);
        var isAlternating = labelFunc.Count > 1;
        var alpha = isAlternating ? UIUtils.GetBackAndForthPlusMaxedTime(refreshTime) : 1;
        // The caption changes while it is faded out.
        var captionIndex = isAlternating ? (int)((Time.Now - refreshTime + FadeSeconds) / CaptionSeconds) % labelFunc.Count : 0;
        var isNew = labelFunc[captionIndex] != curLabelFunc;
        curLabelFunc = labelFunc[captionIndex];
        // A single caption has alpha 1, which is also the initial prevAlpha, so once applied it
        // isn't written again on every call.
        if (!isNew && alpha == prevAlpha)
            return;
        foreach (var square in cachedElements)
        {
            // An icon without an entry counts as off screen.
            if (!inScreenObjectFlags.GetValueOrDefault(square.SceneObject) || GetCardBoxElementBy(square.Index) is not { } element)
                continue;
            if (isNew)
                SetCardBoxElement(square.SceneObject, element, curLabelFunc);
            if (alpha != prevAlpha && element is Card)
                GetSquareCardComponent(square.SceneObject)?.SetUIWidgetAlpha(alpha);
        }
        prevAlpha = alpha;
    }

    protected override void OnScrollEnd()
    {
        base.OnScrollEnd();
        UpdateText();
    }

    protected override void OnShowElement(SceneObject item) => inScreenObjectFlags[item] = true;

    protected override void OnHideElement(SceneObject item) => inScreenObjectFlags[item] = false;
}
