using Tovari.Engine;

namespace Tovari;

/// <summary>Tips for battles in a few pictures, for a player who has won nothing.</summary>
public class BattleSummaryUIAction : GUISharedViewAction<BattleSummaryUIView>
{
    private static readonly int needCastleLevel = 2;
    private static readonly int needResultStarBorder = 0;

    public BattleSummaryUIAction()
    {
        Properties.AddRange(View.ArrowRecords);
        OnClick("OkButton", OnClickedButton);
    }

    /// <summary>At most once a day.</summary>
    /// <param name="battleResultStar">−1 when there was no battle.</param>
    public static void CheckAndCreate(int battleResultStar, int playerCastleLevel)
    {
        if (battleResultStar == -1 || battleResultStar > needResultStarBorder || playerCastleLevel < needCastleLevel - 1)
            return;
        // Asked last, because whoever asks uses the day's showing up.
        if (SummaryPopupStatus.Instance.IsShowBattleSummary())
            new BattleSummaryUIAction().Perform();
    }

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        View.Initialize();
    }

    /// <summary>Leads to battles that bring what makes cards stronger.</summary>
    private void OnClickedButton()
    {
        View.Close();
        if (!View.LeadsToBattles)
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
        Properties.Add(Text("Caption", "対戦に勝つと、将兵の鍛錬に使う財宝が手に入ります。", LeadsToBattles));
        Properties.Add(new GUIControllerInfo { Name = "OkButton", Text = LeadsToBattles ? "対戦へ" : "わかった" });
    }

    /// <summary>A small castle has to grow first.</summary>
    public bool LeadsToBattles { get; } = Player.Instance!.Field.Castle!.IsReleasedFreeBattle;

    protected override GUITextureScrollSubview CreateSubview(SceneObject? contentObject) => new BattleSummarySubview(this, contentObject);
}

public class BattleSummarySubview(GUIViewNGUI view, SceneObject? contentObject) : GUITextureScrollSubview(view, contentObject)
{
    protected override string SETTING_DIR => "UI/UIResource/UIImages/";

    protected override string SETTING_CSV => "battle_summary_images.csv";
}
