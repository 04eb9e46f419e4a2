using Tovari.Engine;

namespace Tovari;

public sealed class PopupSizeTests : InterfaceStage
{
    [Fact]
    public void What_shows_later_finds_its_place_between_the_others_and_in_the_frame()
    {
        AddTemplate("UI/Late", """
            <Object>
              <Button name="First" text="1" pos="0,200"/>
              <Button name="Late" text="2" active="false" pos="320,60"/>
              <Button name="Last" text="3" pos="0,-200"/>
            </Object>
            """);
        var view = new LateView();
        view.Create();
        Step(1);
        var frame = view.RootObject!.GetComponentInNamedChild<Widget>("Frame")!;
        var (height, width) = (frame.Height, frame.Width);
        Assert.InRange(height, 1, 400);

        view.RootObject!.FindInChildren("Late", includeInactive: true)!.SetActive(true);
        Step(0.1f);
        var (first, late, last) = (Find("First"), Find("Late"), Find("Last"));
        Assert.True(first.Bottom > late.Top && late.Bottom > last.Top);
        Assert.True(frame.Height > height && frame.Width > width);
        Assert.True(last.Bottom > -frame.Height / 2 && late.Right < frame.Width / 2);

        (float Top, float Bottom, float Right) Find(string name)
            => Contents.Measure(view.RootObject!.FindInChildren(name)!, frame.Transform) is var (min, max) ? (max.Y, min.Y, max.X) : default;
    }

    private sealed class LateView : GUIPopupView
    {
        public LateView()
        {
            (WindowType, WindowTitle) = (PopupWindowType.Large, "");
            TemplatePathList.Add("UI/Late");
        }
    }
}
