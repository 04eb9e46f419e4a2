namespace Tovari;

/// <summary>How a scene of a story came to its end.</summary>
public enum StoryEndState
{
    NoStory,
    Read,
    Skipped,
}

/// <summary>The way to the scenes before and after a stage's battle.</summary>
public static class StoryManager
{
    /// <summary>Nobody has written a scene yet: whoever asks for one goes on at once.</summary>
    public static void TryPerformStoryUtageUIAction(IUtageSettings settings, Action<StoryEndState>? callback) => callback?.Invoke(StoryEndState.NoStory);
}

/// <summary>Which scene to play.</summary>
public interface IUtageSettings;

/// <summary>The scene of a stage, before its battle or after it.</summary>
public record StoryUtageSettings(CampaignData.Stage Stage, bool IsBattleEnded) : IUtageSettings;
