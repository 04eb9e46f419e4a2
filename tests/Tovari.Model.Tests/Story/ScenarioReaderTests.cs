/*
 * Passes short scenario texts to ScenarioReader.Read and compares the scenes, steps and mistakes
 * that it returns. Steps are compared together with their line numbers, so a shift in the counting
 * fails the tests too.
 */
namespace Tovari;

public class ScenarioReaderTests
{
    [Fact]
    public void Scenario_lines_are_parsed_into_pages_and_stage_directions()
    {
        var result = ScenarioReader.Read("""
            # Notes are for writers.
            [story_101_a]
            @place Harbor evening
            @music
            義勇兵-: 止まれ！
            トムレル！：だれが？
            : 風が吹く。

            [story_101_b]
            @enter エルナ right
            エルナ!: 時刻は 8:04 です。
            """);
        Assert.Empty(result.Mistakes);
        Assert.Equal([("story_101_a", 2), ("story_101_b", 9)], result.Scenes.Select(static scene => (scene.Label, scene.Line)));
        // The sign after a name sets the mood and isn't part of the name. Signs and colons may be
        // full-width.
        Assert.Equal(
            [
                new ScenarioPlace("Harbor", ScenarioLight.Evening) { Line = 3 },
                new ScenarioSound(ScenarioSoundGroup.Bgm, "") { Line = 4 },
                new ScenarioPage("義勇兵", ScenarioMood.Worry, "止まれ！") { Line = 5 },
                new ScenarioPage("トムレル", ScenarioMood.Angry, "だれが？") { Line = 6 },
                new ScenarioPage("", ScenarioMood.Calm, "風が吹く。") { Line = 7 },
            ],
            result.Scenes[0].Steps);
        // Only the first colon separates the name from the text, so "8:04" stays whole.
        Assert.Equal(
            [new ScenarioEntrance("エルナ", ScenarioSide.Right) { Line = 10 }, new ScenarioPage("エルナ", ScenarioMood.Angry, "時刻は 8:04 です。") { Line = 11 }],
            result.Scenes[1].Steps);
    }

    [Theory]
    [InlineData("トムレル 剣を忘れた")]
    [InlineData("トムレル:")]
    [InlineData("トムレル: [ff0000]剣")]
    [InlineData("@plaec Harbor")]
    [InlineData("@place Harbor 2")]
    [InlineData("@sound")]
    public void An_invalid_line_is_reported_and_skipped(string line)
    {
        // The tested line is the third, between two valid pages that must both remain.
        var result = ScenarioReader.Read($"[a]\nエルナ: はい。\n{line}\nエルナ: では。");
        Assert.Equal(3, Assert.Single(result.Mistakes).Line);
        Assert.Equal(2, Assert.Single(result.Scenes).Steps.Count);
    }

    [Fact]
    public void Pages_longer_than_the_limit_are_reported()
    {
        // The limit itself is still allowed; one more character is a mistake.
        var longest = new string('あ', ScenarioReader.MaxPageLength);
        Assert.Empty(ScenarioReader.Read($"[a]\n: {longest}").Mistakes);
        Assert.Single(ScenarioReader.Read($"[a]\n: {longest}あ").Mistakes);
    }
}
