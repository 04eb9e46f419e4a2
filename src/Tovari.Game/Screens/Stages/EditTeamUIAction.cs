/*
 * Lets the player browse his teams, change their cards and choose the one for battles. The action
 * stores the team index in the view before creating it, because OnCreated builds the card slots
 * from that index; its click handlers then call back into the view. The view's TeamIndex decides
 * which team everything reads, and ShowTeam keeps the copy in the slot subview equal to it.
 * Changes go through player commands, and while the base is in build mode the units standing there
 * are exchanged as well.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows one of the player's teams and lets him change it.</summary>
public class EditTeamUIAction : GUISharedViewAction<EditTeamUIView>
{
    /// <param name="teamIndex">Index of the team, or −1 for the team that is selected for battles.</param>
    public EditTeamUIAction(bool isTutorialMode, int teamIndex)
    {
        (View.IsTutorialMode, View.TeamIndex) = (isTutorialMode, teamIndex == -1 ? Player.Instance!.SelectedTeamIndex : teamIndex);
        Properties.Add(Text("LongPressLabel", UIStrings.Get("CHARACTER_LONGPRESS_INSTRUCTION")));
        OnClick("LeftArrowButton", () => MoveTeam(-1));
        OnClick("RightArrowButton", () => MoveTeam(1));
        OnClick("SelectBattleTeamButton", OnClickSelectBattleTeam);
        OnClick("ChangeGeneralButton", () => new SelectGeneralUIAction(View).Perform());
    }

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        // Quick clicks skip several teams.
        foreach (var arrow in new[] { "LeftArrowButton", "RightArrowButton" })
            View.RootObject!.GetComponentInNamedChild<VKUIElementComponentNGUI>(arrow, includeInactive: true)!.AllowsRepeatedClicks = true;
        // One entry serves the card slots, since they share a name; slot.Index tells which of them
        // was clicked or held.
        UpdateProperties([new GUIControllerInfo
        {
            Name = TeamSelectorSubview.TeamIndividualCardName,
            ClickEvent = slot => View.ChangeCard(slot.Index),
            HoldEvent = slot => View.ShowCard(slot.Index),
        }]);
    }

    /// <summary>Shows the next or previous team.</summary>
    private void MoveTeam(int offset)
    {
        var count = Player.Instance!.Teams.Count;
        // Adding the count keeps the dividend from going negative, as % in C# keeps the sign: with
        // 3 teams, −1 from index 0 gives (0 − 1 + 3) % 3 = 2. UpdateView hides the arrow that
        // would lead past either end.
        View.ShowTeam((View.TeamIndex + offset + count) % count);
        VKUIElementComponentNGUI.ForgetClickedPanel();
    }

    /// <summary>
    /// Makes the displayed team the one for battles. A team with an error is not selected; its
    /// error dialog opens instead.
    /// </summary>
    private void OnClickSelectBattleTeam()
    {
        var (player, session) = (Player.Instance!, GameLogicComponent);
        if (player.SelectedTeamIndex == View.TeamIndex)
            return;
        var team = player.Teams[View.TeamIndex];
        if (team.GetErrorType(player) != TeamErrorType.None)
        {
            new TeamHasErrorUIAction(player, null, View.TeamIndex, isEnableTransition: false).Perform();
            return;
        }
        if (session.IsBuildMode)
        {
            // Must happen before the command below, while SelectedTeam is still the old team whose
            // units have to leave the base.
            foreach (var card in player.SelectedTeam.CardList)
                session.RemoveFromBuildModeUnitQueue(card, null);
            session.SummonBuildModeUnits([.. team.CardList]);
        }
        session.ExecutePlayerCommand(new UpdateSelectedTeamCommand(View.TeamIndex));
        View.UpdateView();
    }
}

public class EditTeamUIView : GUIStackableView
{
    private const int SKILL_POWER_ICON_COUNT = 10;

    /// <summary>
    /// Null until the first UpdateView, which also destroys and replaces it when the general's type
    /// changes.
    /// </summary>
    private GeneralPassiveAbilitySubview? passiveAbilitySubview;

    /// <summary>The general whose abilities are displayed.</summary>
    private General? cacheedGeneral;

    public EditTeamUIView()
    {
        TemplatePathList.Add(GUITemplatePaths.TEAM_EDIT_MENU);
        WindowTitle = "部隊編成";
    }

    /// <summary>Has no effect.</summary>
    public bool IsTutorialMode { get; set; }

    /// <summary>
    /// Must be a valid index into the player's teams. After creation, change it through ShowTeam,
    /// or the card slots keep showing the previous team.
    /// </summary>
    public int TeamIndex { get; set; }

    /// <summary>
    /// Null until OnCreated has run, so ShowTeam may only be called after that.
    /// </summary>
    public TeamSelectorSubview? Subview { get; private set; }

    protected override string BaseLogName => $"{base.BaseLogName},{TeamIndex + 1}";

    /// <summary>
    /// Looked up on each access, so it follows TeamIndex.
    /// </summary>
    private Team Team => Player.Teams[TeamIndex];

    public void ShowTeam(int index)
    {
        TeamIndex = Subview!.TeamIndex = index;
        Subview.UpdateCardInfo();
        UpdateView();
    }

    /// <summary>
    /// Refreshes everything except the card slots, which Subview.UpdateCardInfo handles.
    /// </summary>
    public void UpdateView()
    {
        var (general, cost, limit) = (Team.GetGeneral(Player), Team.TotalCost(Player), Player.GetMaxMana());
        var isBattleTeam = Player.SelectedTeamIndex == TeamIndex;
        var power = BattlePlayer.CalcDisplayMaxSkillPower(Player, Team);
        var ability = general.Type.HqAbilityType;
        var area = ability == null ? null : Resources2.Load<Texture>(UIUtils.GetHqGeometryTexturePath(ability), allowNull: false);
        var costText = limit < cost ? UIUtils.SetLabelColor(UIUtils.ToAmount(cost), UIUtils.WARNING_COLOR) : UIUtils.ToAmount(cost);
        // The gauge shows cost divided by limit: 45 of 60 gives 0.75, a cost above the limit stays
        // at 1, and a limit of 0 counts as 1 to avoid dividing by zero. A skill power of 4 shows
        // icons 01 to 04 and hides the other six.
        UpdateProperties([
            Text("TeamIndexLabel", $"{TeamIndex + 1}/{Player.Teams.Count}"),
            Picture("General_Texture", GeneralTextureManager.Instance.GetTextureDataSetCache(general.Type).MainTextureData),
            Text("GeneralNameLabel", $"{general.Type.Name} レベル{general.Level}"),
            Text("SkillPowerLabel", power.ToString()),
            new GUIViewInfo { Name = "MaxCostGauge", Value = Math.Clamp((float)cost / Math.Max(limit, 1), 0, 1) },
            Text("MaxCostLabel", $"{costText}/{UIUtils.ToAmount(limit)}"),
            Text("AreaPropertyLabel", ability?.Flavor ?? ""),
            Picture("HqGeometryTexture", area, ability != null),
            Text("SelectBattleTeamButton_Foreground", UIStrings.Get(isBattleTeam ? "deck_text_set2" : "deck_text_set1")),
            Picture("SelectBattleTeamButton_Background", isBattleTeam ? "button" : "button_teal"),
            Visible("LeftArrowButton", TeamIndex > 0),
            Visible("RightArrowButton", TeamIndex + 1 < Player.Teams.Count),
            .. Enumerable.Range(1, SKILL_POWER_ICON_COUNT).Select(i => Visible($"SkillPowerIcon_{i:00}", power >= i)),
        ]);
        // The ability list is rebuilt only for a different general type. A null cached general
        // never matches, which forces the rebuild on the first call and after OnReturn.
        if (cacheedGeneral?.TypeId != general.TypeId)
        {
            passiveAbilitySubview?.Destroy();
            passiveAbilitySubview = new GeneralPassiveAbilitySubview(this, general, GUITemplatePaths.GENERAL_PASSIVE_ABILITY_SCROLL_FOR_TEAM, isTeamEdit: true);
            passiveAbilitySubview.Create();
        }
        cacheedGeneral = general;
    }

    /// <summary>Opens the details of the card in a slot, or the card box if the slot is empty.</summary>
    public void ShowCard(int index)
    {
        // An index outside the list also yields null here and falls through to ChangeCard, which
        // checks the range.
        if (Team.CardList.ElementAtOrDefault(index) is { } card)
            new CardDetailsUIAction(card, Player, Team, previewMode: false).Perform(RootObject);
        else
            ChangeCard(index);
    }

    /// <summary>Opens the card box for a slot. Cards that the team can't take are shown, but can't be selected.</summary>
    public void ChangeCard(int index)
    {
        if (index < 0 || index >= Team.MaxCards)
            return;
        var (team, previousCard) = (Team, Team.CardList.ElementAtOrDefault(index));
        // The replaced card's cost counts as free: with a limit of 100, a team cost of 90 and a
        // replaced card of 20, the new card may cost up to 30.
        var remainingCost = Player.GetMaxMana() - team.TotalCost(Player) + (previousCard?.Size(Player, team) ?? 0);
        // The first team and the one selected for battles must keep at least one card.
        var allowEmpty = previousCard != null && (team.CardList.Count > 1 || (TeamIndex != 0 && Player.SelectedTeamIndex != TeamIndex));
        // Leaves out the edited slot, so a card can be replaced by another one of the same
        // character.
        var others = team.CardList.Where((_, slot) => slot != index).Select(static card => card.Type.FirstCardTypeId()).ToHashSet();
        // The team without the replaced card, whose cost becomes available again.
        var remainingTeam = team.Clone(Player);
        if (previousCard != null)
            remainingTeam.CardList.Remove(previousCard);
        var state = CardBoxUIAction.GetModifyTeamCardState(Select, GetDisableLevel, allowEmpty, remainingTeam);
        state.GetDisabledReason = GetDisabledReason;
        // A character can only be in the team once, even if the player has several cards of him.
        state.GetDisabledTag = card => team.CardList.Contains(card) ? "編成中" : others.Contains(card.Type.FirstCardTypeId()) ? "同じ将兵" : "兵糧不足";
        new CardBoxUIAction(state, CardBoxType.Team).Perform(RootObject);

        // A null card means an empty slot and is not restricted here; allowEmpty covers that
        // choice.
        CardBoxDisableLevel GetDisableLevel(Card? card)
            => card != null && (card.Size(Player, team) > remainingCost || others.Contains(card.Type.FirstCardTypeId()))
                ? CardBoxDisableLevel.Disabled
                : CardBoxDisableLevel.Enabled;

        // If both reasons apply, the duplicate character is named rather than the cost. Otherwise
        // the missing amount is shown: a card of 25 with 18 available lacks 7.
        string GetDisabledReason(Card card) => others.Contains(card.Type.FirstCardTypeId())
            ? $"{card.Type.NameShort}はもうこの部隊にいます。"
            : $"兵糧が{card.Size(Player, team) - remainingCost}足りません。兵糧蔵を改良すると増えます。";

        // Applies the choice. A null card empties the slot: the command receives −1 as the card's
        // id and no sound is played.
        bool Select(Card? card)
        {
            UpdateUnitsAtHome(previousCard, card);
            GameLogicComponent.ExecutePlayerCommand(new ModifyTeamCommand(TeamIndex, index, card?.Id ?? -1));
            if (card != null)
                SoundManager.PlayUnitSE(card.Type, UnitSEType.Select, null);
            return true;
        }
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        NaviSystem.Instance.IsOpenedEditTeam = true;
        Subview = new TeamSelectorSubview(this, RootObject!.FindInChildren("TeamGrid"), TeamIndex);
        Subview.Create();
        UpdateView();
    }

    /// <summary>
    /// Cards may have changed in a window opened from here, such as the card box, so the slots and
    /// the summary are both refreshed.
    /// </summary>
    protected override void OnReturn()
    {
        base.OnReturn();
        Subview!.UpdateCardInfo();
        // The general may have new abilities now.
        cacheedGeneral = null;
        UpdateView();
    }

    /// <summary>If this team is selected for battles, replaces the previous card's units in the base by those of the new card.</summary>
    private void UpdateUnitsAtHome(Card? previousCard, Card? card)
    {
        // Other teams are skipped because only the selected team's units are exchanged in the
        // base.
        if (!GameLogicComponent.IsBuildMode || Player.SelectedTeamIndex != TeamIndex)
            return;
        if (previousCard != null)
            GameLogicComponent.RemoveFromBuildModeUnitQueue(previousCard, null);
        // Both cards are optional: filling an empty slot only summons, and emptying one only
        // removes.
        if (card != null)
            GameLogicComponent.SummonBuildModeUnits([card]);
    }
}
