using Tovari.Engine;

namespace Tovari;

/// <summary>Handles notifications about the units in the player's reinforcement castle, and updates those that stroll through his base.</summary>
internal sealed class ReinforcementNotificationHandler(GameLogicComponent session)
{
    private static ReinforcementCastle Castle => Player.Instance!.Field.GetAnyMapElement<ReinforcementCastle>()!;

    public void RegisterHandlers()
    {
        session.ReplaceNotificationReceiver<AddReinforcementUnitsNotify>(OnUnitsAdded);
        session.ReplaceNotificationReceiver<EnableReinforcementStatusNotify>(OnReinforcementsChanged);
    }

    private void OnUnitsAdded(AddReinforcementUnitsNotify notice)
    {
        var (player, card) = (Player.Instance!, notice.Card!);
        if (!player.OnAddUnitToReinforcementCastle(card, notice.UnitCount, notice.Time))
            return;
        if (session.IsBuildMode)
            session.EnqueueMultipleBuildModeUnits(notice.UnitCount, Castle, card);
        if (!session.IsSinglePlayer)
            session.ShowNotificationAfterLoad(new NotificationLabelUIAction($"{UIUtils.ToPlainText(notice.Owner)}さんから援軍到着！[{card.Type.Name}]", Color.White));
    }

    private void OnReinforcementsChanged(EnableReinforcementStatusNotify notice)
    {
        var player = Player.Instance!;
        if (!player.ChangeReinforcementsState(notice.Cards, notice.UnitCounts, true, notice.Time) || !session.IsBuildMode)
            return;
        // Let the new units stroll through the base instead of the old ones.
        session.RemoveFromBuildModeUnitQueue(Castle);
        session.EnqueueBuildingUnits(Castle, null);
    }
}
