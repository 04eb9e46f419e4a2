/*
 * Fills a popup with the picture, values and skill of one card, all set once in the constructor.
 * Only the lock changes afterwards: ChangeLock sends the command and then updates the sprite from
 * the card's new state.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Tells what a card can do, at the price that it has in the team, if there is one. The player can protect his own cards here.
/// </summary>
public class CardInfoUIAction : GUISharedViewAction<GUISinglePopupView>
{
    private readonly Card card;

    public CardInfoUIAction(Card card, Team? team)
    {
        this.card = card;
        View.CancelAutoClose = true;
        // Only the player's own cards can be locked, so the button is hidden for others, such as
        // those of another player.
        Properties.Add(new GUIControllerInfo { Name = "LockButton", Visible = Player!.Cards.Contains(card), ClickEvent = _ => ChangeLock() });
        Properties.Add(LockSprite);
        // The current player counts as the owner even if the card isn't his, so health, ability
        // and cost are calculated with his values and the given team.
        var (owner, type) = (Player.Instance!, card.Type);
        View.TemplatePathList.Add(GUITemplatePaths.CARD_INFO);
        View.WindowTitle = type.Name ?? "";
        View.Properties.Add(new GUIViewInfo { Name = "CardPicture", Texture = UIUtils.GetThumbnailTexture(type) });
        View.Properties.Add(new GUIViewInfo { Name = "CardGround", Texture = UIUtils.GetThumbnailBackgroundTexture(type) });
        AddSprite("CardFrame", type.CardFrameName());
        AddSprite("Emblem", UIUtils.ToBranchEmblemSpriteName(type));
        AddSprite("Faction", UIUtils.ToFactionEmblemSpriteName(type));
        AddText("Stars", type.RarityStar());
        AddText("KindLabel", $"{NameUtils.GetName(type.Branch)}　レベル{card.Level}/{card.CurrentMaxLevel}");
        AddText("HpLabel", card.Hp(owner, team).ToString());
        AddText("AbilityNameLabel", type.AbilityValueDescription ?? "");
        AddText("AbilityLabel", UIUtils.ToAbilityValueString(card, owner, team));
        AddText("UnitCountLabel", type.UnitTotalCount.ToString());
        AddText("CostLabel", card.Size(owner, team).ToString());
        AddText("RoleLabel", $"{type.RoleDescription}{type.FavoriteDescription}");
        AddText("FlavorLabel", type.Flavor ?? "");
        // For a card without a skill, both skill labels keep the text of the template.
        if (type.SkillType() is { } skill)
        {
            AddText("SkillNameLabel", "技　" + skill.Name);
            AddText("SkillLabel", UIUtils.GetFlavor(skill, card.GetSkillLevel(), null, null));
        }
    }

    /// <summary>
    /// Builds a new object on each access, so it reflects the lock state at that moment; a stored
    /// one would keep showing the old sprite.
    /// </summary>
    private GUIViewInfo LockSprite
        => new() { Name = "LockButtonSprite", SpriteName = card.IsLock ? "button_unit_lock" : "button_unit_unlock", MakePixelPerfect = false };

    protected override void OnPerform(SceneObject? sender) => View.Create();

    private void ChangeLock()
    {
        // The command has to come first, because LockSprite reads IsLock again right after it.
        GameLogicComponent!.ExecutePlayerCommand(new ChangeCardLockCommand { TargetLockCardId = card.Id }, false);
        UpdateProperties([LockSprite]);
    }

    private void AddSprite(string name, string sprite)
        => View.Properties.Add(new GUIViewInfo { Name = name, SpriteName = sprite, MakePixelPerfect = false });

    private void AddText(string name, string text) => View.Properties.Add(new GUIViewInfo { Name = name, Text = text });
}
