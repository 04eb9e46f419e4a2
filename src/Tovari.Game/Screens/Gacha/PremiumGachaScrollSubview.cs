using System.Collections;
using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows a page for each gacha. The last page is followed by the first one.</summary>
public class PremiumGachaScrollSubview(GUIViewNGUI view, SceneObject? parent, List<GachaBaseSetting> gachas) : GUIScrollSubviewPerPage(view, parent)
{
    protected override void GenerateElements()
    {
        // This object only marks the position of the details button on the pages.
        var root = View.RootObject!.FindInChildren("RootDetailsButton", includeInactive: true)!;
        root.SetActive(false);
        var template = SafeUIUtils.LoadTemplateWithAspectRatio(GUITemplatePaths.PREMIUM_GACHA_SCROLL_ITEM);
        for (var i = 0; i < gachas.Count; i++)
        {
            var page = View.AddChild(ContentObject!, template);
            var element = page.GetComponent<VKUIDragPanelContentComponent>()!;
            element.Index = i;
            AddChild(element);
            page.GetComponent<PremiumGachaScrollItemComponent>()!.Initialize(View, gachas[i], i, root.Transform.LocalPosition);
        }
    }
}

/// <summary>The page of a gacha, with its picture and a button for each kind of draw.</summary>
public class PremiumGachaScrollItemComponent : Component
{
    public const string DETAILS_BUTTON_NAME = "DetailsButton";
    public const string PLAY_BUTTON_NAME = "PlayButton_{0}_{1}";

    /// <summary>The pages after the first one load their pictures one after the other, at this interval.</summary>
    private const float PictureLoadIntervalSeconds = 0.5f;

    [TemplateField] private TextureWidget appealTexture;
    [TemplateField] private Widget detailsButton;
    [TemplateField] private Label nameLabel;

    public static string GetButtonName(GachaBaseSetting gacha, GachaPriceSetting step) => string.Format(PLAY_BUTTON_NAME, gacha.Id, step.Id);

    public void Initialize(GUIViewNGUI view, GachaBaseSetting baseSetting, int index, Vector3 detailsButtonPosition)
    {
        nameLabel.Text = baseSetting.Name;
        detailsButton.Transform.LocalPosition = detailsButtonPosition;
        detailsButton.SceneObject.SetActive(!baseSetting.IsFree);
        var checkers = new GachaPlayableMultiChecker(baseSetting).Checkers.Values.Where(static checker => checker.CanLineup).ToList();
        for (var i = 0; i < checkers.Count; i++)
            AddButton(view, checkers[i], i, checkers.Count);
        // Not a coroutine of the page, which would stop when another window covers the page.
        view.GameLogicComponent.StartCoroutine(InitializeDelay(baseSetting, index));
    }

    /// <summary>
    /// Adds a button. Up to two buttons are centred. Three or four are split into a left and a right group; a group of two has small buttons.
    /// </summary>
    private void AddButton(GUIViewNGUI view, GachaPlayableChecker checker, int index, int count)
    {
        var isSmall = count == 4 || count == 3 && index > 0;
        var template = isSmall ? GUITemplatePaths.PREMIUM_GACHA_PLAY_BUTTON_MINI : GUITemplatePaths.PREMIUM_GACHA_PLAY_BUTTON;
        var parent = SceneObject.FindInChildren(count < 3 ? "PlayButtons" : index < count / 2 ? "PlayButtonsLeft" : "PlayButtonsRight", includeInactive: true)!;
        var button = view.AddChild(parent, SafeUIUtils.LoadTemplateWithAspectRatio(template));
        button.Name = GetButtonName(checker.BaseSetting, checker.PriceSetting);
        button.GetComponent<PremiumGachaPlayButtonComponent>()!.Initialize(checker.PriceSetting, checker, isDetails: false);
        parent.GetComponent<Grid>()!.Reposition();
    }

    /// <summary>Loads the picture of the page.</summary>
    private IEnumerator InitializeDelay(GachaBaseSetting baseSetting, int index)
    {
        if (index > 0)
            yield return new WaitSeconds((index + 1) * PictureLoadIntervalSeconds);
        if (this.Exists())
            appealTexture.Texture = Resources2.Load<Texture>($"UI/UIResource/UIImages/gacha_appeal_{baseSetting.Id}.png", allowNull: true);
    }
}
