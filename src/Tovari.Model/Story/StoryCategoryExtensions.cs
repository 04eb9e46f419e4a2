namespace Tovari;

public static class StoryCategoryExtensions
{
    /// <summary>Returns the prefix that the labels of the category's scenes have in common.</summary>
    public static string ToScenarioName(this StoryCategory category) => category switch
    {
        StoryCategory.STORY => "story",
        StoryCategory.LEAGUE => "league",
        StoryCategory.TUTORIAL => "tutorial",
        StoryCategory.LIMITED => "limited",
        _ => throw new ArgumentException("Unknown StoryCategory: " + category),
    };
}
