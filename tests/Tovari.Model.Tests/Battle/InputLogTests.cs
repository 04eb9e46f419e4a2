/*
 * Tests how the inputs of a battle are stored and read back. ControlEventQueue turns them into
 * columns of differences, while EventRecorder has to restore equal inputs from its own bytes and
 * drops those that come too early. The last number passed to each event is its frame, from which
 * the differences are built.
 */
namespace Tovari;

public class InputLogTests
{
    private static readonly VectorFixedPoint2 position = new(10, 20);
    private static readonly VectorFixedPoint2 goal = new(42, 42);

    [Fact]
    public void Inputs_are_serialized_as_differences_to_the_previous_input()
    {
        var queue = new ControlEventQueue();
        queue.Push(new HQCreationEvent(500, -1));
        queue.Push(new SummonEvent(10, position, goal, true, 0));
        queue.Push(new AssaultEvent(3));
        queue.Push(new SkillEvent(12, 5));
        var json = System.Text.Encoding.UTF8.GetString(SerializeUtils.GetByteArray(queue));
        // The frames -1, 0, 3 and 5 become -1, 1, 3 and 2. Column "1" has values just for the
        // summon and the skill: 10, then 12 - 10 = 2.
        foreach (var column in (string[])["\"f\":[-1,1,3,2]", "\"t\":[3,0,5,2]", "\"1\":[10,2]"])
            Assert.Contains(column, json);
    }

    [Fact]
    public void A_deserialized_recorder_contains_the_same_inputs()
    {
        var recorder = new EventRecorder(new Field(), new Scheduler());
        recorder.SetFinalGameTime(321);
        ControlEvent[] inputs =
        [
            new HQCreationEvent(500, 3), new AssaultEvent(3), new SummonEvent(10, position, goal, false, 10), new SpellEvent(SpellLogicType.Rage, position, 11),
            new SkillEvent(12, 11), new GeneralAbilityEvent(4, 5, 12),
        ];
        foreach (var input in inputs)
            recorder.Add(input);

        var read = SerializeUtils.GetObject<EventRecorder>(SerializeUtils.GetByteArray(recorder))!;
        // Deserialization creates new event objects, so their data is compared.
        Assert.Equal(inputs.Select(input => input.GetData()), read.Events<ControlEvent>().Select(input => input.GetData()));
        Assert.Equal((321, inputs.Length), (read.FinalGameTime, read.ReadSize));
    }

    /// <summary>
    /// In the strings, h is the headquarters, a the assault and s a skill. As "has" keeps all three
    /// inputs, it is the last h of "hash" that is dropped, while "ahsh" keeps both of its h inputs.
    /// A second assault is dropped too.
    /// </summary>
    [Theory]
    [InlineData("s", 0)]
    [InlineData("has", 3)]
    [InlineData("hash", 3)]
    [InlineData("ahsh", 4)]
    [InlineData("aa", 1)]
    public void Recorder_ignores_inputs_before_the_headquarters_or_the_assault(string made, int kept)
    {
        var recorder = new EventRecorder(new Field(), new Scheduler());
        foreach (var input in made)
            recorder.Add(input switch { 'h' => new HQCreationEvent(0, 0), 'a' => new AssaultEvent(0), _ => new SkillEvent(1, 0) });
        Assert.Equal(kept, recorder.WriteSize);
    }
}
