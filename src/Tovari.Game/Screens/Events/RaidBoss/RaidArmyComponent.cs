using Tovari.Engine;
using Velmora.RaidBossEvent;

namespace Tovari;

/// <summary>Everybody who runs at the boss in the end: the player's own team, and the leaders of those who fought with him.</summary>
public class RaidArmyComponent : Component
{
    /// <summary>So that no two neighbours keep step.</summary>
    private const float STEP_OFFSET = 0.137f;

    /// <summary>The player's soldiers stand below it.</summary>
    [TemplateField] private SceneObject team;

    /// <summary>Each has a soldier and a name.</summary>
    [TemplateField] private SceneObject[] allies = [];

    /// <param name="cards">All of them come, as often as there is room.</param>
    public void Initialize(IReadOnlyList<CardType> cards, IReadOnlyList<RaidBossEventRankingUserData> others)
    {
        var places = team.GetComponentsInChildren<UnitSpriteThumbnailComponent>();
        for (var i = 0; i < places.Count && cards.Count > 0; i++)
            places[i].StartAnimation(cards[i % cards.Count], UnitSprites.AnimationType.Walk, i * STEP_OFFSET);
        for (var i = 0; i < allies.Length; i++)
        {
            var leader = i < others.Count ? Master<CardType>.GetOrDefault(others[i].LeaderCardTypeId) : null;
            allies[i].SetActive(leader != null);
            if (leader == null)
                continue;
            allies[i].GetComponentInChildren<UnitSpriteThumbnailComponent>()!.StartAnimation(leader, UnitSprites.AnimationType.Walk, i * STEP_OFFSET);
            allies[i].GetComponentInChildren<Label>()!.Text = others[i].UserName ?? "";
        }
    }

    /// <summary>They have reached him.</summary>
    public void Fight() => Play(UnitSprites.AnimationType.Attack);

    /// <summary>He has gone.</summary>
    public void Cheer() => Play(UnitSprites.AnimationType.Walk);

    private void Play(UnitSprites.AnimationType type)
    {
        var soldiers = SceneObject.GetComponentsInChildren<UnitSpriteThumbnailComponent>();
        for (var i = 0; i < soldiers.Count; i++)
        {
            if (soldiers[i].CardType is { } card && (type == UnitSprites.AnimationType.Walk || card.HasAttackAnimation))
                soldiers[i].StartAnimation(card, type, i * STEP_OFFSET);
        }
    }
}
