using Tovari.Engine;
using Velmora.RaidBossEvent;

namespace Tovari;

/// <summary>Everybody who runs at the boss in the end: the player's own team, and the leaders of those who fought with him.</summary>
public class RaidArmyComponent : Component
{
    /// <summary>So that no two neighbours keep step.</summary>
    private const float STEP_OFFSET = 0.137f;

    /// <summary>The player's soldiers stand below it.</summary>
    public SceneObject? team;

    /// <summary>Each has a soldier and a name.</summary>
    public SceneObject[] allies = [];

    private IEnumerable<UnitSpriteThumbnailComponent> Soldiers => SceneObject.GetComponentsInChildren<UnitSpriteThumbnailComponent>().Where(static it => it.CardType != null);

    /// <param name="cards">All of them come, as often as there is room.</param>
    public void Initialize(IReadOnlyList<CardType> cards, IReadOnlyList<RaidBossEventRankingUserData> others)
    {
        var places = team!.GetComponentsInChildren<UnitSpriteThumbnailComponent>();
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
    public void Fight()
    {
        var i = 0;
        foreach (var soldier in Soldiers.Where(static it => it.CardType!.HasAttackAnimation).ToList())
            soldier.StartAnimation(soldier.CardType!, UnitSprites.AnimationType.Attack, i++ * STEP_OFFSET);
    }

    /// <summary>He has gone.</summary>
    public void Cheer()
    {
        var i = 0;
        foreach (var soldier in Soldiers.ToList())
            soldier.StartAnimation(soldier.CardType!, UnitSprites.AnimationType.Walk, i++ * STEP_OFFSET);
    }
}
