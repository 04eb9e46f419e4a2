using Tovari.Engine;

namespace Tovari;

public partial class CardAbilityUIView : GUIFullScreenStackableView
{
    private UnitInformationType currentType;
    private UnitTextureData? picture;

    public CardAbilityUIView()
    {
        WindowTitle = "研鑽";
        TemplatePathList.Add(GUITemplatePaths.CARD_ABILITY_MENU);
    }

    public enum UnitInformationType
    {
        PlatoonPotential,
        UnitPotential,
        SkillPotential,
    }

    public Card OwnerCard { get; set; } = null!;

    public Player? GeneralPassivePlayer { get; set; }

    public Team? GeneralPassiveTeam { get; set; }

    public CardAbilitySheetScrollSubview Subview { get; private set; } = null!;

    protected override StackableWindowType WindowType => StackableWindowType.Normal;

    protected override bool IsEnableFooter => false;

    protected override bool IsEnableFooterGauges => false;

    /// <summary>After the card has learned something.</summary>
    public void UpdateView()
    {
        UpdateStatus();
        Subview.UpdateVisible();
        UpdateSheetUI(Subview.LastUpdatedIndex);
    }

    public void ChangeStatusParamaters(UnitInformationType type)
    {
        currentType = type;
        Show("PlatoonStatus", UnitInformationType.PlatoonPotential);
        Show("ParamaterGrid", UnitInformationType.UnitPotential);
        Show("SkillStatus", UnitInformationType.SkillPotential);
        Enable("PlatoonStatusButton", UnitInformationType.PlatoonPotential);
        Enable("UnitStatusButton", UnitInformationType.UnitPotential);
        Enable("SkillStatusButton", UnitInformationType.SkillPotential);

        void Show(string name, UnitInformationType tab) => UpdateProperty(new GUIViewInfo { Name = name, Visible = type == tab });
        void Enable(string name, UnitInformationType tab) => UpdateProperty(new GUIControllerInfo { Name = name, Enabled = type != tab });
    }

    /// <param name="showSheetIndex">From 0.</param>
    public void UpdateSheetUI(int showSheetIndex)
    {
        var (number, count) = (showSheetIndex + 1, OwnerCard.CardAbility.SheetCount);
        UpdateProperties(
        [
            new GUIControllerInfo { Name = "LeftArrowButton", Visible = number > 1 },
            new GUIControllerInfo { Name = "RightArrowButton", Visible = number < count },
            new GUIViewInfo { Name = "SheetNum", Visible = count > 1 },
            Text("SheetNumLabel", $"{number}/{count}"),
        ]);
    }

    public void TurnSheet(int indexDiff)
    {
        var index = Math.Clamp(Subview.LastUpdatedIndex + indexDiff, 0, OwnerCard.CardAbility.SheetCount - 1);
        Subview.ForceCenter(index, indexDiff);
        UpdateSheetUI(index);
    }

    public override void ShowByPopupView()
    {
        base.ShowByPopupView();
        ChangeStatusParamaters(currentType);
    }

    protected override void OnReturn()
    {
        base.OnReturn();
        ChangeStatusParamaters(currentType);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        var sheet = OwnerCard.CardAbility.CurrentSheet - 1;
        Subview = new CardAbilitySheetScrollSubview(this, FastFindInChildrenCache("AbilitySheetGrid"));
        Subview.Create();
        RefreshCaches();
        ShowCard();
        UpdateView();
        Subview.ViewUpdateEvent += UpdateSheetUI;
        UpdateSheetUI(sheet);
        Subview.ShowSheet(sheet);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        picture?.Destroy();
    }

    private static GUIViewInfo Text(string name, string? text) => new() { Name = name, Text = text ?? "" };

    private void ShowCard()
    {
        var (type, skill) = (OwnerCard.Type, OwnerCard.Type.SkillType());
        var hasCost = skill is { Cost: not 0 };
        picture = UnitTextureManager.Instance.GetUnitTextureData(type);
        UpdateProperties(
        [
            Text("CardNameLabel", type.NameShort),
            Text("CardNickNameLabel", type.NickName),
            Text("SkillNameLabel", skill?.Name),
            new GUIViewInfo { Name = "SkillPointLabel", Text = skill?.GetCostString(), Visible = hasCost },
            new GUIViewInfo { Name = "SkillPointIcon", SpriteName = hasCost ? UIUtils.GetSkillPointIconSpriteName(skill!) : null, Visible = hasCost, MakePixelPerfect = false },
            new GUIViewInfo { Name = "CardPictureTex", UnitTextureData = picture },
        ]);
    }
}
