namespace Tovari;

/// <summary>A score event with its courses.</summary>
[WireType]
public partial class ScoreEventStoryChapter;
