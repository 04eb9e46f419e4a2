/*
 * Checks how ClientLogRecorder filters repeated texts and limits its length, by adding entries and
 * reading back the messages.
 */
namespace Tovari;

public class LoggingTests
{
    [Fact]
    public void Repeated_log_texts_are_recorded_only_once_if_they_have_a_priority()
    {
        var recorder = new ClientLogRecorder();
        recorder.AddLog("!W!", "!W!: low", "");
        // The prefix is cut from the entry before, so both have the text "low" and this one is
        // dropped.
        recorder.AddLog("!W!", "low", "");
        recorder.AddLog("", "note", "");
        recorder.AddLog("", "note", "at x");
        Assert.Equal(["low", "note", "note" + Environment.NewLine + "at x"], recorder.GetAndClearLog().Select(l => l.Message));
    }

    [Fact]
    public void Log_keeps_the_newest_thousand_entries_and_records_dropped_texts_again()
    {
        var recorder = new ClientLogRecorder();
        recorder.AddLog("!W!", "first", "");
        for (var i = 0; i < 1000; i++)
            recorder.AddLog("", i.ToString(), "");
        // The entry "999" pushed out the old "first", so its text counts as new again. Adding it
        // pushes out "0", which leaves "1" to "999" and "first".
        recorder.AddLog("!W!", "first", "");
        var logs = recorder.GetAndClearLog();
        Assert.Equal(1000, logs.Length);
        Assert.Equal("1", logs[0].Message);
        Assert.Equal("first", logs[^1].Message);
    }
}
