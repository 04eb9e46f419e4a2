/*
 * Passes both ranks to a popup that closes on OK and adds the new rank's win bonus per resource
 * type to the inherited content.
 */
namespace Tovari;

/// <summary>Informs the player that his rank has risen or fallen.</summary>
public class ChangeRankUIAction : GUISharedViewAction<ChangeRankUIView>
{
    public ChangeRankUIAction(RankType beforeRank, RankType afterRank)
    {
        (View.BeforeRank, View.AfterRank) = (beforeRank, afterRank);
        Properties.Add(new GUIControllerInfo { Name = "OkButton", ClickEvent = OnClickedOkButton });
        // Issued on construction, so creating the action is enough to run the command, whatever
        // happens to the popup.
        GameLogicComponent.ExecutePlayerCommand(new UpdateRankCommand());
    }

    private void OnClickedOkButton(VKUIElementComponent element) => View.Close();
}

public class ChangeRankUIView() : RankChangeView("")
{
    /// <summary>
    /// Both ranks must be set before the view is created, because the base class picks title,
    /// template and sound from them.
    /// </summary>
    public RankType BeforeRank { get; set; }

    public RankType AfterRank { get; set; }

    protected override (RankType Before, RankType After) Ranks => (BeforeRank, AfterRank);

    protected override void OnCreated()
    {
        base.OnCreated();
        // A rank without info shows a bonus of 0.
        UpdateProperties(
        [
            Visible("BonusArea", true),
            .. UserResources.STORAGE_RESOURCE_TYPES.Select(type =>
                Text(type + "Label", (Rank.GetRankInfo(AfterRank)?.Bonus.GetWinBonusByResourceType(type) ?? 0).ToString())),
        ]);
    }
}
