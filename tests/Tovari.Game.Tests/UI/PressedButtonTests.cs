namespace Tovari;

public sealed class PressedButtonTests : UITest
{
    [Theory]
    [InlineData("UI/Prefabs/VKUIBase/BuildingScrollItem")]
    [InlineData("UI/Prefabs/VKUIBase/StorageScrollItem")]
    [InlineData(GUITemplatePaths.RESOURCE_SHOP_ITEM)]
    [InlineData(GUITemplatePaths.ITEM_SHOP_ITEM)]
    [InlineData(GUITemplatePaths.GEM_SHOP_ITEM)]
    [InlineData(CardRow.TemplatePath)]
    [InlineData(GUITemplatePaths.STORY_SCROLL_ITEM)]
    [InlineData(GUITemplatePaths.FRIEND_LIST_ITEM)]
    public void Item_of_a_list_is_brighter_but_not_less_transparent_while_it_is_pressed(string template)
    {
        var view = new GUISinglePopupView();
        view.TemplatePathList.Add(template);
        view.Create();
        Step(1);
        var item = view.RootObject!.FindInChildren("Offer") ?? view.RootObject.FindInChildren(Path.GetFileName(template))!;
        // Items that can't be clicked don't react.
        item.GetComponent<VKUIDragPanelContentComponent>()?.ClickEvent += static _ => { };
        var paper = item.GetComponent<SpriteWidget>()!;
        var (color, pixel) = (paper.Color, GameEnvironment.GetNGUICamera()!.WorldToScreen(paper.Transform.Position));
        var alphas = GetAlphas();
        Input.Press(new(pixel.X, pixel.Y));
        Input.Wait(0.15f);
        Assert.True(paper.Color.R > color.R);
        Assert.Equal(alphas, GetAlphas());
        Input.Release();
        Input.Wait(0.5f);
        Assert.Equal(color, paper.Color);

        float[] GetAlphas() => [.. item.GetComponentsInChildren<Widget>().Select(static widget => widget.Color.A)];
    }

    [Fact]
    public void Every_button_of_a_screen_reacts_visibly_to_a_press()
    {
        var buttons = FindButtons(HasNoVisibleReaction);
        ErrorList.AssertEmpty(buttons);
    }

    [Fact]
    public void Buttons_that_cancel_or_close_play_the_cancel_sound()
        => Assert.Equal([], FindButtons(static button => button is { Text: "やめる" or "閉じる", touchSE: not SEClips.Cancel }));

    /// <summary>The animation of a press ends with the scale 1.</summary>
    [Fact]
    public void Buttons_have_the_size_that_they_keep_after_a_press()
        => Assert.Equal([], FindButtons(static button => button.EffectTarget.Transform.LocalScale.X != 1));

    /// <summary>Returns the templates and names of all buttons that match the condition.</summary>
    private List<string> FindButtons(Func<VKUIButtonComponent, bool> condition)
    {
        var buttons = new List<string>();
        foreach (var template in GetTemplatePaths())
        {
            var screen = Resources2.LoadAndInstantiatePrefab(template)!;
            buttons.AddRange(screen.GetComponentsInChildren<VKUIButtonComponent>(includeInactive: true).Where(condition).Select(button => $"{template}: {button.Name}"));
            Scene.Destroy(screen);
            Step(0.01f);
        }
        return buttons;
    }

    /// <summary>
    /// Returns whether pressing the button changes nothing on the screen, because the button contains no pictures or texts. Returns false for large
    /// touch areas, which aren't meant to look like buttons, and for buttons that get their contents later.
    /// </summary>
    private static bool HasNoVisibleReaction(VKUIButtonComponent button)
        => button is not VKUIDelayLoadButtonComponent
            && button.SceneObject.GetComponent<BoxCollider>() != null
            && button.SceneObject.GetComponent<Widget>() is { Size.Y: < 400 }
            && button.SceneObject.GetComponent<EdgeAnchors>() == null
            && !button.EffectTarget.GetComponentsInChildren<Component>(includeInactive: true).Exists(static it => it is SpriteWidget or TextureWidget or Label or Grid);
}
