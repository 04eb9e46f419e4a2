using Tovari.Engine;

namespace Tovari;

/// <summary>Shows tips for battles in a few pictures, after a stage in which the player has won no star.</summary>
public class BattleSummaryUIAction : GUISharedViewAction<BattleSummaryUIView>
{
    /// <summary>The tips are shown from this castle level. It is the level that players see, which starts at 1.</summary>
    private static readonly int needCastleLevel = 2;

    /// <summary>The tips are shown up to this number of stars.</summary>
    private static readonly int needResultStarBorder = 0;

    public BattleSummaryUIAction()
    {
        Properties.AddRange(View.ArrowButtonInfos);
        OnClick("OkButton", OnClickedButton);
    }

    /// <summary>Shows the tips if the player has won no star and has already upgraded his castle, but only once a day.</summary>
    /// <param name="battleResultStar">Number of stars won. With −1, the tips aren't shown.</param>
    public static void CheckAndCreate(int battleResultStar, int playerCastleLevel)
    {
        if (battleResultStar == -1 || battleResultStar > needResultStarBorder || playerCastleLevel < needCastleLevel - 1)
            return;
        // Called last, because it also saves that the tips were shown today.
        if (SummaryPopupStatus.Instance.IsShowBattleSummary())
            new BattleSummaryUIAction().Perform();
    }

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        View.Initialize();
    }

    /// <summary>Closes the tips, and opens the free battles if they are unlocked.</summary>
    private void OnClickedButton()
    {
        View.Close();
        if (!View.ButtonOpensFreeBattles)
            return;
        GameLogicComponent.GuaranteeCampaignDataAndExecute(static () =>
        {
            using (Loader.StartLoad())
                new SelectEvolutionMaterialTypeUIAction().Perform();
        });
    }
}

public class BattleSummaryUIView : GUITexturePagesView
{
    public BattleSummaryUIView()
    {
        (WindowTitle, WindowType) = ("ヒント", PopupWindowType.Large);
        TemplatePathList.Add(GUITemplatePaths.SUB_TUTORIAL_SUMMARY);
        Properties.Add(Text("Caption", "対戦に勝つと、将兵の鍛錬に使う財宝が手に入ります。", ButtonOpensFreeBattles));
        Properties.Add(new GUIControllerInfo { Name = "OkButton", Text = ButtonOpensFreeBattles ? "対戦へ" : "わかった" });
    }

    /// <summary>Whether the button opens the free battles. They require a larger castle than a new player has.</summary>
    public bool ButtonOpensFreeBattles { get; } = Player.Instance!.Field.Castle!.IsReleasedFreeBattle;

    protected override GUITextureScrollSubview CreateSubview(SceneObject? contentObject) => new BattleSummarySubview(this, contentObject);
}

public class BattleSummarySubview(GUIViewNGUI view, SceneObject? contentObject) : GUITextureScrollSubview(view, contentObject)
{
    protected override string SETTING_DIR => "UI/UIResource/UIImages/";

    protected override string SETTING_CSV => "battle_summary_images.csv";
}
