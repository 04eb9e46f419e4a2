using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>Asks a new player for his name. If he leaves the field empty, he gets the default name that it shows.</summary>
internal static class NewcomerName
{
    internal const string DEFAULT_NAME = "三食つきの領主";

    public static IEnumerator AskForName(Player player)
    {
        var background = new ArrivalUIView();
        background.Create();
        var (name, refusalReason) = ("", "");
        do
        {
            var dialog = new InputUserNameUIAction(text => name = text, "領主の名前", "お名前をどうぞ（10文字まで）", refusalReason, isVisibleCloseButton: false);
            dialog.Perform();
            var input = dialog.View.RootObject!.GetComponentInChildren<TextInput>()!;
            input.DefaultText = DEFAULT_NAME;
            // Keeps the refused name, so that the player can correct it.
            input.Text = name;
            while (dialog.View.IsCreated)
            {
                // Focuses the field again after a click next to it, because the player's next input would otherwise be lost.
                if (!input.IsFocused && !InterfaceTouch.Current.IsDown)
                    input.Focus();
                yield return null;
            }
            player.Name = name.Length == 0 ? DEFAULT_NAME : name;
        }
        while (!Player.IsValidUserName(player.Name, out refusalReason));
        // Closes the picture only when a loading screen covers it.
        using var loadingScreen = Loader.StartLoad(LoadingMode.FullScreen);
        while (!Loader.IsReady)
            yield return null;
        background.Close();
    }

    /// <summary>Shows the last picture of the opening: the notice "Lord wanted", with the shadow of the new arrival.</summary>
    private sealed class ArrivalUIView : GUIFixedView
    {
        public ArrivalUIView() => TemplatePathList.Add(GUITemplatePaths.TUTORIAL_ARRIVAL);
    }
}
