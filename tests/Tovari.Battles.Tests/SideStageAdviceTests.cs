using System.Text;

namespace Tovari.Battles;

public class SideStageAdviceTests
{
    private const int MAX_LEVEL_DIFFERENCE = 1;

    /// <summary>The texts recommend a card level for each side stage. It must match the cards with which the stage's balance is checked.</summary>
    [Fact]
    public void Recommended_card_levels_of_side_stages_match_the_tested_ones()
    {
        GameContent.LoadOnce();
        var texts = Encoding.UTF8.GetString(GameContent.GetBytes("UI/Texts/ui_strings.csv")).Split('\n').Select(static line => line.Split(','))
            .Where(static line => line[0].StartsWith("SIDE_STORY_LEVEL_")).ToDictionary(static line => line[0], static line => int.Parse(line[1]));
        var stages = Story.Stages.Where(static stage => AllStoryData.GetCategory(stage.Id) == CampaignData.StageCategory.SideStory).ToList();
        Assert.NotEmpty(stages);
        Assert.All(stages, stage =>
        {
            var level = stage.Cards.Max(static card => card.Level);
            Assert.InRange(texts["SIDE_STORY_LEVEL_" + stage.Id], level - MAX_LEVEL_DIFFERENCE, level + MAX_LEVEL_DIFFERENCE);
        });
    }
}
