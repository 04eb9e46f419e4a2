using Tovari.Engine;

namespace Tovari;

/// <summary>Shows a general's new level or ability, which has already been applied. Closes automatically or by a tap.</summary>
public class GeneralGrowthShowUIAction : GUISharedViewAction<GeneralGrowthShowUIView>
{
    /// <summary>Last character of a unit of measurement for reductions, such as "%減". Reductions get no plus sign.</summary>
    private const char ReductionSuffix = '減';

    private readonly General general;
    /// <summary>Null if the general has gained a level instead.</summary>
    private readonly GeneralAbilityType? learnedAbility;

    /// <summary>Creates the view for a new level.</summary>
    public GeneralGrowthShowUIAction(General general) : this(general, "レベルアップ！", null)
    {
        var (old, next) = (new GeneralStrength(general, general.Level - 1), new GeneralStrength(general, general.Level));
        var info = general.Type.ParamaterInfo;
        ShowChange(1, "レベル", old.Level.ToString(), next.Level.ToString());
        ShowChange(2, "自陣の体力", UIUtils.ToAmount(old.Hp), UIUtils.ToAmount(next.Hp));
        ShowChange(3, info?.Name, old.Power + info?.Unit, next.Power + info?.Unit);
    }

    /// <param name="old">The previous level of the ability; null for a new ability.</param>
    public GeneralGrowthShowUIAction(General general, GeneralAbilityType learned, GeneralAbilityType? old)
        : this(general, GeneralAbilityUnlockUIAction.GetKindName(learned) + (old == null ? "を習得！" : "を強化！"), learned)
    {
        Properties.Add(Text("DescriptionLabel", learned.Description));
        foreach (var (i, info) in learned.ParamaterInfos.Index())
            ShowChange(i + 1, info.Name, old == null ? "" : old.ParamaterInfos[i].Value + info.Unit, info.Value + info.Unit);
    }

    private GeneralGrowthShowUIAction(General general, string title, GeneralAbilityType? learnedAbility)
    {
        (this.general, this.learnedAbility, View.WindowTitle) = (general, learnedAbility, title);
        Properties.Add(Picture("chara", GeneralTextureManager.Instance.GetTextureDataSetCache(general.Type).MainTextureData));
        Properties.Add(Text("NameLabel", learnedAbility?.Name ?? general.Type.Name));
        OnClick("SkipButton", View.CloseOnce);
    }

    /// <summary>Returns the names and values of an ability's bonuses.</summary>
    public static string Describe(GeneralAbilityType type)
        => string.Join("　", type.ParamaterInfos.Where(static info => info.Name.Length > 0)
            .Select(static info => $"{info.Name} {(info.Unit.EndsWith(ReductionSuffix) ? "" : "+")}{info.Value}{info.Unit}"));

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        if (learnedAbility != null)
            GeneralAbilityIconComponent.Create(View.RootObject!.GetComponentInNamedChild<Grid>("AbilityIconGrid")!).Initialize(general, learnedAbility, isForceUnlocked: true);
    }

    private void ShowChange(int row, string? caption, string old, string value)
    {
        Properties.Add(Visible("Change" + row, true));
        Properties.Add(Text("Caption" + row, caption));
        Properties.Add(Text("Old" + row, old.Length > 0 ? old + " →" : ""));
        Properties.Add(Text("New" + row, value));
    }
}

public class GeneralGrowthShowUIView : GeneralShowUIView
{
    private const string TemplatePath = GUITemplatePaths.PATH + "/Panels/General/GeneralGrowthShow";

    public GeneralGrowthShowUIView() => TemplatePathList.Add(TemplatePath);
}

/// <summary>Closes the view at the end of the template's animation, which calls <see cref="EndShow"/>.</summary>
public class GeneralGrowthShowComponent : Component
{
    public void EndShow() => (SceneObject.GetComponentInParent<VKUIWindowComponent>()?.View as GeneralShowUIView)?.CloseOnce();
}

/// <summary>The hit points of the headquarters and the power of the headquarters' ability at a given level of the general.</summary>
internal readonly record struct GeneralStrength(int Level, int Hp, int Power)
{
    public GeneralStrength(General general, int level)
        : this(level, general.MaxHp(Player.Instance!, level), general.Type.HqAbilityType!.GetPower(Player.Instance!, general, level))
    {
    }
}
