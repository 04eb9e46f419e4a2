/*
 * Builds the manual for people who write walks, as one string that mixes fixed prose with values
 * taken from the code. The table of steps is generated from StepKinds.All, so a kind that is added
 * to that list appears here with its usage and description. The option for seeds and the
 * environment variable for flicker are inserted from their constants too. The remaining prose is
 * plain text that doesn't follow the code: whoever changes a limit, a kind of gift or a check of
 * the random player has to change the matching sentence here as well.
 */
namespace Tovari.Walkthrough;

/// <summary>
/// The section about gifts has to match Gift.ParseAction, which reads the amount, then the kind,
/// and an ID only for some kinds. So "4 Castle" ends after the kind, while "1 Town 82" needs its
/// number. The castle's level counts from 1 here, and the parser subtracts 1 for the game. The
/// examples spell out words such as "restart" and "player" instead of using the constants of Step,
/// so renaming a constant changes the table but not the examples.
/// </summary>
internal static class Help
{
    /// <summary>
    /// Put together once, no later than the first access, and then reused. Reading StepKinds.All
    /// creates all kinds of steps, but runs none of their parsers. The indentation of the closing
    /// quotes is removed from the text, but not from inserted values, so each row of the table
    /// brings its own two spaces. Usages are padded to 30 characters: "wait for [no] OBJECT
    /// [SECONDS]" fits exactly, and longer ones aren't cut but push their description to the right.
    /// A single brace starts an inserted value, so it can't be written as plain text.
    /// </summary>
    public static string Text { get; } = $"""
        Plays the real game with the steps from a text file, and takes screenshots.

          tools/dotnet run -c Release --project tests/Tovari.Walkthrough -- FILE [--pictures FOLDER]

        The default folder for pictures is artifacts/pictures. Without a display, the program starts a virtual one (xvfb) and runs
        faster than real time. Use "later" to skip the minutes or hours that work in the town takes.
        Every walk begins at the same date and time, so only "later" leads to another day.
        The game starts with an empty data folder. To continue from a save, set TOVARI_DATA to its folder.

        STEPS, one per line; # begins a comment:

        {string.Join("\n", StepKinds.All.Select(k => $"  {k.Usage,-30} {k.Description}"))}

        An OBJECT is one of these:
          "開始"         a visible text that contains these words; line breaks and colours are ignored
          OkButton       an object by its name in the template; 'Ok Button' if the name contains spaces
          Shop/OkButton  an object anywhere below the object Shop
          Row[2]/Buy     an object below the second visible Row
        A TARGET is an OBJECT, or a point such as 640,360 in pixels from the top left corner of the window.

        Steps with a target wait up to 10 seconds until the target is visible, doesn't move and can be touched. If another object
        covers it, the step fails and names that object. If several objects match, the first one that can be touched is used.
        A failed step ends the walk. The message names its line, and a screenshot is saved as FILE-failed.png. Errors that the
        game logs also end the walk, and so do these faults of the sound: the same sound starts twice in one frame, a loop
        continues after its battle, or two pieces of music overlap for longer than a crossfade.

        GIFTS for the step "give":
          300 Milk, 20 Gems ...           resources                   1 Card 4001601     a card
          2 EvolutionMaterial 80000101    items of this kind          1 Member 4001601   a card that joins the team
          3000 Experience                 for each card of the team   1 Statue 2         a statue
          3 Stars 101                     three stars in stage 101    4 Castle           a castle of level 4; can be upgraded after "restart"
          2 Works                         starts to upgrade every second building; 1 Works: all of them
          1 Town 82                       a town from the free battles; visible after "restart"

        EXAMPLE:
          wait for "ショップ"
          tap "ショップ"
          wait for ShopWindow
          drag Row[3] to Row[1]
          expect no "売り切れ"
          picture shop.png

        TWO PLAYERS on one server:
          server 0
          wait for StartButton
          player 2
          wait for StartButton      # in the window of player 2; the game of player 1 keeps running
          player 1
          tap StartButton

        RANDOM PLAYERS find faults that no written walk covers, here in an advanced town:
          wait for "画面をクリック"
          tap StartButton
          wait for AttackButton 30
          give 1 Town 72
          restart
          roam 1 2000               # seed and number of actions; the same seed always repeats the same actions
        The random player prefers objects that he has used least. He makes quick gestures with mouse, finger and pen at 15 to 60
        frames per second, while messages open, dialogs appear or the battle ends. He also types, resizes the window, skips hours,
        receives gifts and restarts the game. The walk fails at the first of these faults:
          - a gesture changes something that it may not change; Gestures/Gesture.cs lists the allowed changes
          - the game logs an error, shows an invalid text or overlapping texts, or has an invalid amount of a resource
          - a screen opens twice or can't be left, objects accumulate, or the saved record differs after a restart
        The message lists the fewest steps found that cause the fault, if a walk with these steps can detect it. All steps are
        saved in roam-1.steps in the folder for pictures, followed by the number of times that each screen was opened.
        With "roam 1 2000 pictures", he also takes a screenshot of each new combination of screens. Look at them: they show faults that
        no check detects.
        The tests use only a few seeds. This runs the walk with 200 other seeds, from 1001 on, and continues after faults:
          tools/dotnet run -c Release --project tests/Tovari.Walkthrough -- FILE {SeedRunner.Option} 1001 200

        FLICKER: with {FrameMonitor.EnvironmentVariable}=1, each drawn frame is compared with its neighbours, which takes three times as long.
        Detected are objects that appear or disappear for a few frames or are fully visible before they fade in, and movements
        that stutter. Each fault is reported with its step and saved as a row of small pictures in FILE-frames, and the walk fails
        at its end. With "speed 2", the game shows the frames that players see at 30 frames per second. For all walks of the tests:
          {FrameMonitor.EnvironmentVariable}=1 ./test --filter The_game_can_be_walked_through

        To find the names of objects, run a walk that only contains the step "list".
        To run a walk with the tests, put its file into tests/Tovari.Walkthrough.Tests/Walks.
        """;
}
