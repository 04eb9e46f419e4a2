/*
 * Turns a spell into the title, description, picture and parameter rows of a window. The action's
 * constructor calls UpdateInfo, whose values are stored as properties while the view doesn't exist
 * yet and are applied directly once it does. The evolution sprites need the root object, so they
 * are set separately, in OnCreated or UpdateUIView. Rows are filled from the top through a running
 * counter, and the unused ones are hidden.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the description and the values of a spell.</summary>
public class SpellDetailsUIAction : GUISharedViewAction<SpellDetailsUIView>
{
    public SpellDetailsUIAction(Spell spell)
    {
        // Has no effect with the current template, which doesn't contain this button.
        OnClick("TestRemoveButton", static () => { });
        View.UpdateInfo(spell);
    }
}

public class SpellDetailsUIView : GUIFullScreenStackableView
{
    /// <summary>
    /// Covers the four rows that every spell has plus the two optional ones. A further parameter
    /// needs a higher count here and matching widgets in the template.
    /// </summary>
    private const int RowCount = 6;
    private const string Duration = "効果時間";

    /// <summary>
    /// Number of the last row filled by the current UpdateInfo call; 0 means none.
    /// </summary>
    private int row;

    public SpellDetailsUIView() => TemplatePathList.Add(GUITemplatePaths.SPELL_DETAILS_MENU);

    public Spell? Spell { get; private set; }

    protected override StackableWindowType WindowType => StackableWindowType.Normal;

    public void UpdateInfo(Spell spell)
    {
        Spell = spell;
        var type = spell.SpellType;
        var logic = type.SpellLogicType;
        WindowTitle = UIUtils.ToStringExt(logic);
        // All evolution stages of a spell share the description of the first one.
        UpdateOrStoreViewInfo(Text("AbilityDescLabel", type.FirstEvolutionType.Flavor));
        UpdateOrStoreViewInfo(Picture("SpellPicture", Resources2.Load<Texture>(UIUtils.ToTexturePath(type), allowNull: false)));

        // Must be reset before the first AddParameter, or a second call would continue below the
        // rows of the first.
        row = 0;
        AddParameter("生産コスト", UIUtils.ToAmount(type.CreateCost) + UIStrings.Get("WHEAT"), UIUtils.ResourceTypeToSpriteName(ResourceType.Wheat));
        AddParameter("生産時間", UIUtils.RemainingTime(type.CreateTime), "mini_stop");
        AddParameter("効果範囲", $"直径{type.Area}マス", "mini_target");
        // Converts fixed frames to seconds: if FIXED_FPS were 60, a span of 15 frames and a count
        // of 40 would give 600 / 60 = 10 seconds.
        AddParameter(Duration, $"{type.ProcessTimeSpan * type.ProcessCount / Scheduler.FIXED_FPS}秒", "mini_stop");
        // For some spells the main parameter is the duration itself, which the row above already
        // shows, so it isn't repeated.
        if (UIUtils.GetSpellParameterName(logic) is var name && name != Duration)
            AddParameter(name, type.DisplayParam + type.DisplayParamUnits, UIUtils.IconTypeToSpriteNameBySpellParam(logic));
        if (type.HasSubParam)
            AddParameter(
                UIUtils.GetSpellSubParameterName(logic), type.DisplaySubParam + type.DisplaySubParamUnits, UIUtils.IconTypeToSpriteNameBySpellSubParam(logic));
        // Clears what an earlier spell may have left. Without either optional row, the counter
        // stands at 4, and rows 5 and 6 are hidden.
        for (var i = row + 1; i <= RowCount; i++)
            SetUnitParameter(i, "", "", "", false);
    }

    /// <summary>
    /// Requires a created view and an earlier UpdateInfo, because it uses both RootObject and
    /// Spell.
    /// </summary>
    public void UpdateUIView()
    {
        UpdateInfo(Spell!);
        UIUtils.UpdateEvolutionLevelSprites(RootObject!, Spell!.SpellType.Level);
    }

    /// <summary>Sets the contents of a row. The rows are counted from 1.</summary>
    public void SetUnitParameter(int num, string title, string param, string iconName, bool isVisible)
    {
        UpdateOrStoreViewInfo(new GUIViewInfo { Name = $"Line{num}", Enabled = isVisible, Visible = isVisible });
        UpdateOrStoreViewInfo(Text($"Title{num}", title));
        UpdateOrStoreViewInfo(Text($"Param{num}", param));
        // An empty name leaves the icon as it is, which doesn't matter for a row being hidden.
        if (iconName.Length > 0)
            UpdateOrStoreViewInfo(Picture($"Icon{num}", iconName));
    }

    public void SetUnitParameter(int num, string title, int param, string iconName, bool isVisible)
        => SetUnitParameter(num, title, param.ToString(), iconName, isVisible);

    /// <summary>
    /// Spell must be set by now. UpdateInfo can run before creation, when there is no root object
    /// whose sprites could be updated.
    /// </summary>
    protected override void OnCreated()
    {
        base.OnCreated();
        UIUtils.UpdateEvolutionLevelSprites(RootObject!, Spell!.SpellType.Level);
    }

    /// <summary>
    /// Increments before use, so the first parameter after a reset lands in row 1.
    /// </summary>
    private void AddParameter(string title, string param, string iconName) => SetUnitParameter(++row, title, param, iconName, true);

    /// <summary>Updates the view, or stores the value until the view is created.</summary>
    private void UpdateOrStoreViewInfo(GUIViewInfo info)
    {
        if (IsCreated)
            UpdateProperties([info]);
        else
            Properties.Add(info);
    }
}
