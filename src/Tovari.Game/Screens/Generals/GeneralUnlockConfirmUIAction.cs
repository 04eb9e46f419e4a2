/*
 * Takes the unlocking of a general from the question to the celebration. The unlock button closes
 * the dialog, then either passes the request to GeneralTraining or, if the player can't pay, opens
 * the window that shows the required amount. Once the unlock has been applied, OnUnlocked updates
 * the general's screen and opens the celebration, after which the list item plays its own
 * animation.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Asks for confirmation before a general is unlocked.</summary>
public class GeneralUnlockConfirmUIAction : GUISharedViewAction<GeneralUnlockConfirmUIView>
{
    private readonly GeneralType generalType;
    private readonly GeneralScrollItemComponent itemComponent;
    private readonly GeneralUIView generalUIView;

    public GeneralUnlockConfirmUIAction(GeneralType generalType, GeneralScrollItemComponent itemComponent, GeneralUIView generalUIView)
    {
        (this.generalType, this.itemComponent, this.generalUIView) = (generalType, itemComponent, generalUIView);
        View.Initialize(generalType);
        OnClick("UnlockButton", OnClickUnlockButton);
        OnClick("CancelButton", View.Close);
    }

    /// <summary>
    /// Passes level 0, which stands for a locked general, so Upgrade does nothing if he has been
    /// unlocked in the meantime.
    /// </summary>
    private void OnClickUnlockButton()
    {
        View.Close();
        if (Player.Resources.GeneralResource.CanAfford(generalType.UnlockCost))
            GeneralTraining.Upgrade(generalType.Id, 0, OnUnlocked);
        else
            new NeedMoreGeneralResourceUIAction(generalType.UnlockCost).Perform();
    }

    private void OnUnlocked()
    {
        generalUIView.General = Player.GetGeneral(generalType.Id);
        // With a server, the answer can arrive after the screen is gone, and then there is no list
        // to redraw.
        if (generalUIView.RootObject.Exists())
            generalUIView.Subview!.UpdateView();
        var celebration = new GeneralUnlockUIAction(generalType);
        // Delays the item's animation until the full-screen celebration no longer covers the list.
        // Subscribed before Perform, so the end can't be missed.
        celebration.View.DestroyedObservers += () =>
        {
            if (itemComponent.Exists())
                itemComponent.PlayUnlockAnimator();
        };
        celebration.Perform();
    }
}

public class GeneralUnlockConfirmUIView : GUIPopupView
{
    public GeneralUnlockConfirmUIView()
    {
        WindowTitle = "部隊長の解放";
        TemplatePathList.Add(GUITemplatePaths.GENERAL_UNLOCK_CONFIRM);
    }

    public GeneralType? GeneralType { get; private set; }

    public void Initialize(GeneralType generalType)
    {
        GeneralType = generalType;
        Properties.Add(Picture("GeneralTexture", GeneralTextureManager.Instance.GetTextureDataSetCache(generalType).SquareTextureData));
        Properties.Add(Text("DescriptionLabel", generalType.Name + "を解放しますか？"));
        Properties.Add(Text("FlavorLabel", generalType.HqAbilityType?.Flavor));
        Properties.Add(GeneralPrice.GetInfo("UnlockCostLabel", generalType.UnlockCost));
        Properties.Add(GeneralPrice.GetBalanceInfo(generalType.UnlockCost));
    }
}
