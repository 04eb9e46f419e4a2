using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>Asks whoever answered the notice for his name. An empty field stands for the name that shows in it.</summary>
internal static class NewcomerName
{
    internal const string USUAL = "三食つきの領主";

    public static IEnumerator Choose(Player player)
    {
        var picture = new ArrivalUIView();
        picture.Create();
        var (name, reason) = ("", "");
        do
        {
            var question = new InputUserNameUIAction(text => name = text, "領主の名前", "お名前をどうぞ（10文字まで）", reason, isVisibleCloseButton: false);
            question.Perform();
            var input = question.View.RootObject!.GetComponentInChildren<TextInput>()!;
            input.DefaultText = USUAL;
            // Whoever wrote too much takes some of it away, and needn't write all again.
            input.Text = name;
            while (question.View.IsCreated)
            {
                // A click beside the field, such as one more on the opening, must not lose what is typed next.
                if (!input.IsFocused && !InterfaceTouch.Current.IsDown)
                    input.Focus();
                yield return null;
            }
            player.Name = name.Length == 0 ? USUAL : name;
        }
        while (!Player.IsValidUserName(player.Name, out reason));
        // The tale follows behind the loading cover, which has to come over something.
        using var cover = Loader.StartLoad(LoadingMode.FullScreen);
        while (!Loader.IsReady)
            yield return null;
        picture.Close();
    }

    /// <summary>The opening's last picture: somebody stands before the notice.</summary>
    private sealed class ArrivalUIView : GUIFixedView
    {
        public ArrivalUIView() => TemplatePathList.Add(GUITemplatePaths.TUTORIAL_ARRIVAL);
    }
}
