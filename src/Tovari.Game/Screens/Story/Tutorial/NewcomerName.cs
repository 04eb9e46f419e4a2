using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>Asks a new player for his name. If he leaves the field empty, he gets the default name that it shows.</summary>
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
            // Keeps the refused name, so that the player can correct it.
            input.Text = name;
            while (question.View.IsCreated)
            {
                // Focuses the field again after a click next to it, because the player's next input would otherwise be lost.
                if (!input.IsFocused && !InterfaceTouch.Current.IsDown)
                    input.Focus();
                yield return null;
            }
            player.Name = name.Length == 0 ? USUAL : name;
        }
        while (!Player.IsValidUserName(player.Name, out reason));
        // The picture stays until the loading screen before the next scene covers it.
        using var cover = Loader.StartLoad(LoadingMode.FullScreen);
        while (!Loader.IsReady)
            yield return null;
        picture.Close();
    }

    /// <summary>Shows the last picture of the opening: a person in front of the notice.</summary>
    private sealed class ArrivalUIView : GUIFixedView
    {
        public ArrivalUIView() => TemplatePathList.Add(GUITemplatePaths.TUTORIAL_ARRIVAL);
    }
}
