/*
 * Tests the numbers that identify scenes, and how StoryDatabase stores unlocked and read scenes.
 * Unlocked event scenes are grouped by event, while read scenes form a single list. Two tests also
 * go through the serialized form, one with data written by the class itself and one with a buffer
 * built by hand.
 */
using Google.FlatBuffers;

namespace Tovari;

public class StoryDatabaseTests
{
    /// <summary>
    /// The lowest bit marks the epilogue, the next 27 bits hold the story and the category starts
    /// at bit 28. Story 5 with an epilogue gives 5 * 2 + 1 = 0xB. The last case fills all 27 bits.
    /// </summary>
    [Theory]
    [InlineData(StoryCategory.STORY, 5, true, 0x1000000B)]
    [InlineData(StoryCategory.LIMITED, 5, false, 0x4000000A)]
    [InlineData(StoryCategory.LIMITED, (1 << 27) - 1, true, 0x4FFFFFFF)]
    public void A_scene_id_encodes_category_story_and_epilogue(StoryCategory category, int story, bool isEpilogue, uint number)
    {
        Assert.Equal(number, StoryDatabase.CreateUniqueId(category, story, isEpilogue));
        StoryDatabase.ParseUniqueId(number, out var readCategory, out var readStory, out var readEpilogue);
        Assert.Equal((category, story, isEpilogue), (readCategory, readStory, readEpilogue));
    }

    [Fact]
    public void An_event_scene_can_be_unlocked_only_once()
    {
        var stories = new StoryDatabase();
        Assert.False(stories.IsAvailableEventStory(7, 5, false));

        // 0x4000000A is limited story 5 without its epilogue, so the epilogue stays locked.
        // Unlocking a scene doesn't mark it as read.
        Assert.True(stories.TryAddAvailableEventStory(7, 0x4000000A));
        Assert.False(stories.TryAddAvailableEventStory(7, 0x4000000A));

        Assert.True(stories.IsAvailableEventStory(7, 5, false));
        Assert.False(stories.IsAvailableEventStory(7, 5, true));
        Assert.False(stories.IsRead(StoryCategory.LIMITED, 5, false));
    }

    [Fact]
    public void A_single_read_scene_is_serialized()
    {
        var stories = new StoryDatabase();
        stories.Read(StoryCategory.STORY, 5, true);
        Assert.Equal([0x1000000Bu], SerializeUtils.GetObject<StoryDatabase>(SerializeUtils.GetByteArray(stories))!.ReadStoryIds);
    }

    /// <summary>Records can contain an empty entry for an event without scenes.</summary>
    [Fact]
    public void Records_with_empty_or_unnumbered_events_can_be_read()
    {
        var builder = new FlatBufferBuilder(32);
        // FlatBuffers can't nest objects under construction, so the inner vector and table are
        // finished before the outer ones.
        var scenes = AvailableEventStoryDatabaseData.CreateAvailableEventStoryDatabaseData(
            builder, AvailableEventStoryDatabaseData.CreateIdsVector(builder, [0x4000000A]));
        StoryDatabaseData.FinishStoryDatabaseDataBuffer(builder, StoryDatabaseData.CreateStoryDatabaseData(
            builder,
            availableStoryIds: StoryDatabaseData.CreateAvailableStoryIdsVector(builder, [8, 0, 9]),
            availableStoryValues: StoryDatabaseData.CreateAvailableStoryValuesVector(builder, [default, scenes, scenes])));

        var stories = (StoryDatabase)FlatBuffersIndex.Instantiate(builder.DataBuffer, null)!;

        // IDs and values belong together by position. Event 8 has the empty entry and gets an
        // empty list, event 0 is left out despite its scenes, and event 9 after it is still read.
        Assert.Empty(stories.GetAvailableEventStoryDatabase(8)!.AvailableIds);
        Assert.Null(stories.GetAvailableEventStoryDatabase(0));
        Assert.True(stories.IsAvailableEventStory(9, 5, false));
    }
}
