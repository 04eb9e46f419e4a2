using Tovari.Engine;
using Velmora.RaidBossEvent;

namespace Tovari;

/// <summary>The soldiers in the final attack on the boss: the player's own team, and the leaders of the other participants.</summary>
public class RaidArmyComponent : Component
{
    /// <summary>Time by which each soldier's animation is ahead of his neighbour's, in seconds, so that they don't walk in step.</summary>
    private const float STEP_OFFSET = 0.137f;

    /// <summary>Parent of the player's own soldiers.</summary>
    [TemplateField] private SceneObject team;

    /// <summary>
    /// Objects for the other participants, each with a soldier and a name. If there are more participants than objects, the rest isn't shown.
    /// </summary>
    [TemplateField] private SceneObject[] allies = [];

    /// <param name="cards">The cards of the player's team. If there are more places than cards, the cards appear several times.</param>
    public void Initialize(IReadOnlyList<CardType> cards, IReadOnlyList<RaidBossEventRankingUserData> others)
    {
        var soldiers = team.GetComponentsInChildren<UnitSpriteThumbnailComponent>();
        for (var i = 0; i < soldiers.Count && cards.Count > 0; i++)
            soldiers[i].StartAnimation(cards[i % cards.Count], UnitSprites.AnimationType.Walk, i * STEP_OFFSET);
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

    /// <summary>Called when the army has reached the boss.</summary>
    public void Fight() => Play(UnitSprites.AnimationType.Attack);

    /// <summary>Called when the boss has been defeated. The soldiers walk on the spot, while the screen's animation makes them jump.</summary>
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
