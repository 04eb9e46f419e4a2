/*
 * Copies the settings of named records onto the cached components of a view. UpdateProperties
 * first lets the base class refresh the caches and set element indexes, then groups the records by
 * name and makes one pass over ComponentsCache per component type. Each pass hands matching pairs
 * to an Apply overload or to AddHandlers. Event handlers pile up over repeated updates, so
 * ClearEvents, ClearAllEvents and RefreshEvents exist to remove them.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Applies records to the objects of the view, such as buttons, labels, pictures and bars.</summary>
public abstract partial class GUIViewNGUI
{
    public override void UpdateProperties(IEnumerable<GUIInfo> records, bool ignoreEnableProperty = false)
    {
        // The records are enumerated twice, here and in the base class. The array keeps a lazy
        // sequence from running again and creating different records.
        var all = records as GUIInfo[] ?? [.. records];
        // Must come first: it moves newly added objects into the caches that the passes below
        // search.
        base.UpdateProperties(all);
        SafeCallMethod(() => Apply(GetInformationDictionary(all), ignoreEnableProperty));
    }

    public override void ClearEvents(string name) => SafeCallMethod(() =>
    {
        foreach (var element in GetElements())
        {
            // A button goes by the name of its root object while that exists, otherwise by its
            // own. With the root "Buy" and the button object "Hit", only "Buy" matches.
            var named = element is VKUIBaseButtonComponent { rootObject: { } root } && root.Exists() ? root : element.SceneObject;
            if (named.Name == name)
                element.ClearEvents();
        }
    });

    public void ClearAllEvents()
    {
        foreach (var element in GetElements())
            element.ClearEvents();
    }

    /// <summary>Removes all event handlers of the elements and applies <see cref="GUIView.Properties"/> again.</summary>
    public void RefreshEvents()
    {
        // Clearing first also drops handlers that came from records outside Properties. The update
        // then reapplies the other settings too, including the enabled state.
        ClearAllEvents();
        UpdateProperties(Properties.ToArray() ?? []);
    }

    /// <summary>
    /// Returns a copy, so the cache may change while a caller walks through the elements.
    /// </summary>
    private VKUIElementComponent[] GetElements()
        => [.. ComponentsCache.OfType<VKUIElementComponent>().Where(static element => element.Exists())];

    private void Apply(Dictionary<string, List<GUIInfo>> records, bool ignoreEnableProperty)
    {
        ForEachComponentWithInfo<VKUIElementComponentNGUI>(
            records, static e => e.RootObjectOrSelf.Name, (element, record) => Apply(element, record, ignoreEnableProperty));
        SetProperties<Label>(Apply, Apply, records, considerSubClasses: true);
        SetProperties<Transform>(Apply, Apply, records, considerSubClasses: true);
        // The exact type check lets classes derived from Grid pass. The exception comes after the
        // passes above, whose changes remain.
        SetProperties<Grid>(null, ThrowForGrid, records, considerSubClasses: false);
        SetProperties<TextureWidget>(null, Apply, records, considerSubClasses: true);
        SetProperties<SpriteWidget>(null, Apply, records, considerSubClasses: true);
        SetProperties<ProgressBar>(null, static (bar, info) => bar.Value = info.Value, records, considerSubClasses: true);
        SetProperties<VKUIBuildingItem>(null, Apply, records, considerSubClasses: true);
        // These components are elements too, so the first pass has already handled them under the
        // name of RootObjectOrSelf. This pass uses the name of their own object. If both names
        // match, AddHandlers still leaves one handler.
        SetProperties<VKUIDragPanelContentComponent>(AddHandlers, AddHandlers, records, considerSubClasses: true);
    }

    private static void Apply(VKUIElementComponentNGUI element, GUIInfo record, bool ignoreEnableProperty)
    {
        AddHandlers(element, record);
        if ((record as GUIControllerInfo)?.Text is { } text)
            element.Text = text;
        if ((record as GUIViewInfo)?.Text is { } viewText)
            element.Text = viewText;
        // Enabled has no "unchanged" value, so each record writes it, and the last of several
        // records with the same name wins.
        if (!ignoreEnableProperty)
            element.IsEnabled = record.Enabled;
        if (record is not GUIControllerInfo controller)
            return;
        element.CallDisableButtonEvent = controller.CallDisableButtonEvent;
        if (element is VKUIBaseButtonComponent button)
            button.IsEnabledTouchSE = controller.EnabledSE;
    }

    /// <summary>Adds the event handlers of the record to the element, but never the same handler twice.</summary>
    private static void AddHandlers(VKUIElementComponentNGUI element, GUIInfo record)
    {
        if (record.ClickEvent != null)
        {
            // Removing a handler that isn't there does nothing, so applying a record twice still
            // leaves one. Only an equal delegate, with the same method and target, counts as the
            // same.
            element.ClickEvent -= record.ClickEvent;
            element.ClickEvent += record.ClickEvent;
        }
        if (record.HoldEvent != null)
        {
            element.HoldEvent -= record.HoldEvent;
            element.HoldEvent += record.HoldEvent;
        }
        if (record.HoldEndEvent != null)
        {
            element.HoldEndEvent -= record.HoldEndEvent;
            element.HoldEndEvent += record.HoldEndEvent;
        }
        if (record.DragEvent != null)
        {
            element.DragEvent -= record.DragEvent;
            element.DragEvent += record.DragEvent;
        }
        if (record.MouseUpEvent != null)
        {
            element.MouseUpEvent -= record.MouseUpEvent;
            element.MouseUpEvent += record.MouseUpEvent;
        }
        if (record.MouseDownEvent != null)
        {
            element.MouseDownEvent -= record.MouseDownEvent;
            element.MouseDownEvent += record.MouseDownEvent;
        }
        if (record.DestroyEvent != null)
        {
            element.ElementDestroyEvent.RemoveListener(record.DestroyEvent);
            element.ElementDestroyEvent.AddListener(record.DestroyEvent);
        }
    }

    private static void Apply(Label label, GUIControllerInfo info) => label.Text = info.Text ?? label.Text;

    private static void Apply(Label label, GUIViewInfo info)
    {
        label.Text = info.Text ?? label.Text;
        label.Font = info.Font ?? label.Font;
        if (info.Color is { } color)
        {
            // Stops a colour animation of the label, which would overwrite the new colour.
            label.SceneObject.GetComponent<TweenColor>()?.Enabled = false;
            label.Color = color;
        }
        if (info.EffectColor is { } effect)
        {
            if (label.OutlineWidth > 0)
                label.OutlineColor = effect;
            else
                label.ShadowColor = effect;
        }
        // Not optional like the settings above: a record that only changes the text also turns
        // markup back on, because SupportEncoding is true by default.
        label.Markup = info.SupportEncoding;
    }

    /// <summary>
    /// Takes the base class of the records, so both controller and view records can show or hide an
    /// object.
    /// </summary>
    private static void Apply(Transform transform, GUIInfo info)
    {
        if (info.Visible is { } visible)
            transform.SceneObject.SetActive(visible);
    }

    /// <summary>Rejects a record for an object with a plain <see cref="Grid"/>. The object must have a <see cref="UISortedGrid"/> instead.</summary>
    private static void ThrowForGrid(Grid grid, GUIViewInfo info) => throw new InvalidOperationException(
        grid.Name + " にGridが使われている。ソート順が保証されないのでUISortedGridに変更すること。");

    private static void Apply(TextureWidget widget, GUIViewInfo info)
    {
        if (info.UnitTextureData != null)
            info.UnitTextureData.SetUITextures(widget);
        else if (info.Texture != null)
            widget.Texture = info.Texture;
        widget.Color = info.Color ?? widget.Color;
        // Runs after the picture is assigned, so that the size fits the new one.
        if (info.MakePixelPerfectTexture)
            widget.MakePixelPerfect();
    }

    private static void Apply(SpriteWidget widget, GUIViewInfo info)
    {
        // MakePixelPerfect is true by default. Without this check, a record that sets no sprite
        // would resize the widget.
        if (info.SpriteName != null)
        {
            widget.SpriteName = info.SpriteName;
            if (info.MakePixelPerfect)
                widget.MakePixelPerfect();
            widget.Color = info.Color ?? widget.Color;
        }
        widget.Atlas = info.Atlas ?? widget.Atlas;
    }

    private static void Apply(VKUIBuildingItem item, GUIViewInfo info)
    {
        // Other view records with this name change nothing here.
        if (info is GUIBuildingItemViewInfo building)
            item.Text = building.CountText;
    }
}
