/*
 * Checks that the frame of a popup adapts to its contents while it is open. Each test registers a
 * small template, creates a TestPopup from it, changes the contents and looks at the size of the
 * widget "Frame". The template must be registered before Create, and time must pass through Step
 * or World.Step before a new size can be read.
 */
using System.Collections;

namespace Tovari;

public sealed class PopupSizeTests : UITest
{
    [Fact]
    public void Element_that_appears_later_fits_between_the_others_and_enlarges_the_popup()
    {
        AddTemplate("UI/Late", """
            <Object>
              <Button name="First" text="1" pos="0,200"/>
              <Button name="Late" text="2" active="false" pos="320,60"/>
              <Button name="Last" text="3" pos="0,-200"/>
            </Object>
            """);
        var view = new TestPopup();
        view.Create();
        Step(1);
        var frame = view.RootObject!.GetComponentInNamedChild<Widget>("Frame")!;
        var (height, width) = (frame.Height, frame.Width);
        Assert.InRange(height, 1, 400);

        view.RootObject!.FindInChildren("Late", includeInactive: true)!.SetActive(true);
        Step(0.1f);
        var (first, late, last) = (GetBounds("First"), GetBounds("Late"), GetBounds("Last"));
        // Y grows upwards, so the buttons stand in the order First, Late, Last without overlapping
        // if each bottom edge is above the next top edge.
        Assert.True(first.Bottom > late.Top && late.Bottom > last.Top);
        Assert.True(frame.Height > height && frame.Width > width);
        // The bounds are relative to the middle of the frame, so its edges lie at half its height
        // and width.
        Assert.True(last.Bottom > -frame.Height / 2 && late.Right < frame.Width / 2);

        (float Top, float Bottom, float Right) GetBounds(string name)
            => Contents.Measure(view.RootObject!.FindInChildren(name)!, frame.Transform) is var (min, max) ? (max.Y, min.Y, max.X) : default;
    }

    [Fact]
    public void Popup_height_follows_the_rows_of_its_list_up_to_a_limit()
    {
        AddTemplate("UI/Rows", """
            <Object>
              <ScrollList name="Rows" size="600,330" cellWidth="600" cellHeight="110" start="0,110"/>
              <Button name="Last" text="閉じる" pos="0,-220"/>
            </Object>
            """);
        var view = new TestPopup("UI/Rows");
        view.Create();
        var rows = view.RootObject!.GetComponentInNamedChild<Grid>("RowsGrid")!;
        var heights = new List<float>();
        for (var count = 1; count <= 5; count++)
        {
            new SceneObject("row", rows.Transform).AddComponent<Widget>().Size = new(600, 104);
            rows.Reposition();
            Step(0.1f);
            heights.Add(view.RootObject!.GetComponentInNamedChild<Widget>("Frame")!.Height);
        }
        // A row is 104 high but its cell 110, so the second row has to add 110.
        Assert.Equal(110, heights[1] - heights[0], 1f);
        // These are the heights with four and five rows. The list has room for 330 / 110 = 3, so
        // the frame has stopped growing by then.
        Assert.Equal(heights[3], heights[4]);
        var list = view.RootObject!.GetComponentInNamedChild<Panel>("Rows")!;
        Assert.Equal(330, list.ClipSize.Y, 0.1f);
        Assert.Equal(0, list.ClipOffset.Y, 0.1f);
    }

    [Fact]
    public void Popup_is_resized_in_the_same_frame_in_which_rows_are_added()
    {
        AddTemplate("UI/Rows", """<Object><ScrollList name="Rows" size="600,330" cellWidth="600" cellHeight="110" start="0,110"/></Object>""");
        var view = new TestPopup("UI/Rows");
        view.Create();
        Step(0.5f);
        var frame = view.RootObject!.GetComponentInNamedChild<Widget>("Frame")!;
        var (rows, height) = (view.RootObject!.GetComponentInNamedChild<Grid>("RowsGrid")!, frame.Height);
        frame.StartCoroutine(Fill());
        World.Step();
        // The drop of at least 200 is a little less than the 220 between a full list of 330 and
        // one row of 110.
        Assert.InRange(frame.Height, 1, height - 200);

        IEnumerator Fill()
        {
            // Waits for the next frame, so that the row is added during the single World.Step and
            // the popup must react within it.
            yield return null;
            new SceneObject("row", rows.Transform).AddComponent<Widget>().Size = new(600, 104);
            rows.Reposition();
        }
    }

    private sealed class TestPopup : GUIPopupView
    {
        public TestPopup(string template = "UI/Late")
        {
            (WindowType, WindowTitle) = (PopupWindowType.Large, "");
            TemplatePathList.Add(template);
        }
    }
}
