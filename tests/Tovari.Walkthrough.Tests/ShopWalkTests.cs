/*
 * Plays short walks in a real window and checks their listings, pictures and error messages. Each
 * test passes its steps to Play, which builds a new world, window and shop, wires the buttons to
 * the label LastClick, and then parses and runs the steps. A walk that fails throws out of Play as
 * a WalkException, so its listing is lost and the tests look at the message and at the files in
 * pictureFolder instead.
 */
using SDL;
using Tovari.Engine;
using Tovari.Engine.Tests;

namespace Tovari.Walkthrough.Tests;

/// <summary>Tests walks in a simple shop, where a label shows the name of the last clicked button.</summary>
[Collection("Window")]
public sealed class ShopWalkTests : IDisposable
{
    /// <summary>
    /// Each Choice exists for one outcome. Closed turns off its collider through open="false", Far
    /// lies off the screen, and Broken throws when clicked. Curtain is 240 wide around x = 300, so
    /// it spans 180 to 420 and covers Sell (200 to 400), but not Buy (-400 to -200). Moving or
    /// resizing one of them can change the reason that a failing step reports.
    /// </summary>
    private const string ShopTemplate = """
        <InterfaceRoot name="Shop" layer="1">
          <part name="Choice" text="" open="true">
            <ColorWidget size="200,60" color="d9735a"><_BoxCollider enabled="{open}"/><_PlainButton/><Label text="{text}" depth="1"/></ColorWidget>
          </part>
          <Panel name="Main">
            <Label name="LastClick" text="何も" fontSize="30" pos="0,250"/>
            <Choice name="Buy" text="[ffcc00]金貨[-]で買う" pos="-300,0"/>
            <Choice name="Closed" text="準備中" open="false"/>
            <Choice name="Sell" text="売る" pos="300,0"/>
            <Choice name="Broken" text="壊れた" pos="0,100"/>
            <Choice name="Far" text="遠く" pos="3000,0"/>
            <ColorWidget name="Line" size="300,50" pos="0,-150" color="fff8e8">
              <_BoxCollider/><_TextInput label="#Written"/><Label name="Written" size="280,40" color="4a3548" depth="1"/>
            </ColorWidget>
          </Panel>
          <Panel name="Veil" depth="5"><ColorWidget name="Curtain" size="240,200" pos="300,0" color="00000060"><_BoxCollider/></ColorWidget></Panel>
        </InterfaceRoot>
        """;

    private readonly string pictureFolder = Directory.CreateTempSubdirectory("tovari-walks").FullName;

    /// <summary>
    /// xunit makes a new instance of the class for each case, so each case has a folder of its own
    /// and a picture left by another can't satisfy a check.
    /// </summary>
    public void Dispose() => Directory.Delete(pictureFolder, recursive: true);

    [WindowFact]
    public void Steps_can_tap_type_wait_list_and_take_pictures()
    {
        var listing = Play("""
            wait for "で買う"
            tap "金貨で買う"
            expect "Buy"
            tap Line
            type "城下町"
            press Backspace
            wait for "城下"
            expect no "城下町"
            window 1000x700
            tap Buy
            list Main
            picture shop
            """);
        // The numbers follow from the window's new size. 1000x700 scales the interface by 700/720
        // = 0.972, so Buy lies at 500 - 300 * 0.972 = 208 and measures 200 * 0.972 = 194 by 58.
        // The colour tags in the template's text are not part of the listed text.
        Assert.Contains("  Buy at 208,350, 194x58, takes touches\n    Label \"金貨で買う\" at 208,350", listing);
        // Far is a child of Main like Buy, but lies beyond the right edge, and the list leaves it
        // out.
        Assert.DoesNotContain("Far", listing);
        Assert.True(File.Exists(Path.Combine(pictureFolder, "shop.png")));
    }

    /// <summary>
    /// Positions count from the centre of a 1280x720 screen, so Buy, at -300,0 in the template, is
    /// seen at 340,360, and x = 1280 is the first column outside.
    /// </summary>
    [WindowTheory]
    [InlineData("tap Sell", "Sell exists, but Veil/Curtain covers it")]
    [InlineData("tap \"準備中\"", "but it takes no touches")]
    [InlineData("tap Far", "but it is outside the screen")]
    [InlineData("tap 1280,100", "The point is outside the screen")]
    [InlineData("tap LastClick", "but it takes no touches")]
    [InlineData("tap Shop/Gone", "There is no object Shop/Gone")]
    [InlineData("wait for \"閉店\" 0.1", "There is no text \"閉店\"")]
    [InlineData("expect no Buy", "Buy can be seen at 340,360")]
    [InlineData("tap Broken", "The game logged an error: ")]
    public void A_failing_step_reports_line_and_reason_and_saves_a_picture(string step, string reason)
    {
        // The tested step is the second line, between two that would succeed. For Broken this also
        // shows that an exception from a click handler is reported with the tap that caused it,
        // not with the next step.
        var error = Assert.Throws<WalkException>(() => Play($"wait for Shop\n{step}\ntap Buy"));
        Assert.StartsWith($"shop.walk:2: {step}\n", error.Message);
        Assert.Contains(reason, error.Message);
        // The picture takes its name from "shop.walk". Length throws if the file is missing, and
        // the limit rules out an empty one.
        Assert.True(new FileInfo(Path.Combine(pictureFolder, "shop-failed.png")).Length > 1000);
    }

    /// <summary>Moves the real mouse in every frame. If the window passed these movements to the game, the tap could miss the button.</summary>
    [WindowFact]
    public void The_real_mouse_does_not_disturb_an_unattended_walk()
    {
        // The counter moves the pointer through x = 5 to 13 and back to 5, so that its position
        // differs from one frame to the next and each call is a real movement.
        var frame = 0;
        Play("""
            tap Buy
            expect "Buy"
            """, () => SDL3.SDL_WarpMouseGlobal(5 + frame++ % 9, 5));
    }

    [WindowFact]
    public void A_random_player_that_finds_a_fault_saves_steps_and_picture()
    {
        var error = Assert.Throws<WalkException>(() => Play("roam 1 200"));
        // This is the message of the exception that Play's click handler throws for Broken, so the
        // random player must have clicked that button.
        Assert.Contains("out of order", error.Message);
        Assert.Contains("# /Broken\n  Picture: ", error.Message);
        Assert.EndsWith("# /Broken", File.ReadLines(Path.Combine(pictureFolder, "roam-1.steps")).Last());
        Assert.True(new FileInfo(Path.Combine(pictureFolder, "shop-failed.png")).Length > 1000);
    }

    private string Play(string steps, Action? onFrame = null)
    {
        using var world = new World();
        world.AddToStage(FrameStage.EndOfFrame, onFrame ?? (static () => { }));
        using var window = new GameWindow(world, "Shop");
        var shop = Scene.Instantiate(Template.Parse(ShopTemplate, "Shop.xml"));
        // The handlers below write to this label, which is how a step such as expect "Buy" can see
        // which button was clicked.
        var lastClickLabel = shop.FindInChildren("LastClick")!.GetComponent<Label>()!;
        foreach (var button in shop.GetComponentsInChildren<PlainButton>())
            button.Clicked += it => lastClickLabel.Text = it.Name != "Broken" ? it.Name : throw new InvalidOperationException("out of order");
        var output = new StringWriter();
        // The short timeout keeps the cases quick in which a step waits in vain. A step with a
        // time of its own, such as the wait with 0.1, doesn't depend on it.
        using var game = new WalkGame(world, window, pictureFolder, output) { DefaultTimeout = 0.3f };
        Walk.Parse(steps, "shop.walk").Run(game);
        return output.ToString();
    }
}
