namespace Tovari;

[Collection("Shared state")]
public sealed class CardExperienceGaugeTests : IDisposable
{
    private readonly SampleHome home = new();

    public void Dispose() => home.Dispose();

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Experience_gauge_passes_every_level_up_to_the_reached_one(bool isHighest)
    {
        var card = new Card(1, Master<CardType>.Get(Player.INITIAL_CARD_ID), 0, 0, null, 1);
        var to = isHighest ? card.CurrentMaxLevel : 4;
        var from = to - 2;
        card.SetExpForce(card.GetNeedExpByLevel(to));
        var displayedLevels = new List<int>();
        var finishedValues = new List<bool>();
        var gauge = new CardExperienceGaugeComponent();
        var bar = new SceneObject("Bar").AddComponent<ProgressBar>();
        gauge.ChangedDisplayLevelObservers += displayedLevels.Add;
        gauge.FinishedObservers += finishedValues.Add;
        gauge.AwakeProcess(bar.SceneObject, bar);
        gauge.SetCard(card, from, card.GetNeedExpByLevel(from), hideEmpty: false);
        for (var frame = 0; frame < 1000 && !gauge.IsFinished; frame++)
            gauge.Update();
        gauge.Update();

        Assert.Equal(Enumerable.Range(from, to - from + 1), displayedLevels);
        Assert.Equal([true], finishedValues);
        Assert.Equal(isHighest ? 1 : 0, bar.Value);
    }

    [Fact]
    public void Experience_bar_moves_between_whole_points()
    {
        var card = new Card(1, Master<CardType>.Get(Player.INITIAL_CARD_ID), 0, 0, null, 1);
        card.SetExpForce(card.GetNeedExpByLevel(2) - 1);
        var gauge = new CardExperienceGaugeComponent();
        var bar = new SceneObject("Bar").AddComponent<ProgressBar>();
        gauge.AwakeProcess(bar.SceneObject, bar);
        gauge.SetCard(card, 1, 0, hideEmpty: false);
        var largestStep = 0f;
        for (var frame = 0; frame < 1000 && !gauge.IsFinished; frame++)
        {
            var previousValue = bar.Value;
            gauge.Update();
            largestStep = Math.Max(largestStep, Math.Abs(bar.Value - previousValue));
        }

        Assert.True(gauge.IsFinished);
        // The first level takes only ten points of experience, so a bar that shows whole points would jump by 0.1.
        Assert.InRange(largestStep, 0.01f, 0.08f);
        Assert.Equal(card.GetExpRate(), bar.Value, 3);
    }
}
