namespace Tovari.Walkthrough;

internal static class Help
{
    public static string Text { get; } = $"""
        Plays the real game by a file of steps and takes pictures.

          tools/dotnet run -c Release --project tests/Tovari.Walkthrough -- FILE [--pictures FOLDER]

        Pictures go to artifacts/pictures unless another folder is named. Without a display it makes a virtual one (xvfb),
        and then runs faster than the clock: put "later" before what takes the town minutes or hours.
        Every walk begins on the same morning, whatever the clock says; only "later" brings another day.
        The game starts with an empty data folder; set TOVARI_DATA to a folder to walk on from a save.

        One step a line; # begins a comment:

        {string.Join("\n", StepKinds.All.Select(k => $"  {k.Usage,-30} {k.Meaning}"))}

        A THING is
          "開始"         a text that shows; part of it is enough, line breaks and colours don't count
          OkButton       an object by its name in the template; 'Ok Button' where it has blanks
          Shop/OkButton  somewhere below Shop
          Row[2]/Buy     in the second Row that can be seen
        A PLACE is a thing, or a point such as 640,360 in pixels from the top left corner of the picture.

        Steps that touch something wait up to 10 seconds until it is there, stands still and a touch would reach it. When
        something else lies in front, the step fails and says what. Of several things the first that can be reached is taken.
        A failed step ends the walk, names its line and leaves the picture FILE-failed.png. So does an error in the game's code.

        Sounds: the same sound twice in one frame, a loop that outlives its screen or battle, and two pieces of music at once end
        any walk, as a logged error does.

        Example:
          wait for "ショップ"
          tap "ショップ"
          wait for ShopWindow
          drag Row[3] to Row[1]
          expect no "売り切れ"
          picture shop.png

        Two players side by side, on one server:
          server 0
          wait for StartButton
          player 2
          wait for StartButton      # in the other window; that of player 1 goes on meanwhile
          player 1
          tap StartButton

        Somebody who does what nobody expects, here in the town of an old hand:
          wait for "画面をクリック"
          tap StartButton
          wait for AttackButton 30
          give 1 Town 72
          restart
          roam 1 2000               # another seed goes another way, the same one the same way to the letter
        He reaches for what he has reached for least, quickly, with every tool and at 60 to 15 frames a second, while messages,
        sentences and the end of a battle come by themselves. He also types, pulls at the window, lets hours pass, finds gifts, and
        closes the game and opens it again. Before and after his gestures he looks at all that the player owns and sees, and ends with
        the first thing that is otherwise though none of them means it. He also ends with an error in the log, a text or a wallet that
        can't be, texts over each other, a screen that opens twice or lets nobody out, objects that pile up, or a record that isn't kept.
        Then he tries how few of his steps lead there, and tells them, unless only he would notice that fault. All that he did stands in
        roam-1.steps beside the pictures, as steps for a walk that repeats it, and below it each screen with how often he opened it.
        The tests play a few seeds. For more of them, here the 200 from 1001 on, each with the same walk, also after a fault:
          tools/dotnet run -c Release --project tests/Tovari.Walkthrough -- FILE {SeedRunner.Option} 1001 200
        What a gesture may change, and where, says the table in Gestures/Gesture.cs.

        What flashes up for a few frames shows in no picture. Set {FrameMonitor.Variable}=1, and each drawn frame is compared with its neighbours,
        which takes three times as long: what comes and goes, is gone for a moment, comes at full before it fades in, or stutters while it
        glides is named with its step and kept as a row of small pictures in FILE-frames, and fails the walk at its end. With "speed 2" the
        game shows what players see who get thirty frames a second. For all walks of the tests:
          {FrameMonitor.Variable}=1 ./test --filter The_game_can_be_walked_through

        To find names, begin with a walk that only says: list
        To have a walk run with the tests, put it into tests/Tovari.Walkthrough.Tests/Walks.
        """;
}
