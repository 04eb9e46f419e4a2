using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Shows debug information: the bytes received and sent, the player, the server and the time. Hidden while the left mouse button or a finger is down.
/// </summary>
public class SentDataComponent : Component
{
    private const string AppName = "Tovari";

    private (int Sent, int Received) displayedTraffic = (-1, -1);
    private string sentText = "";
    private Label? label;

    public string GetLabelText()
    {
        var traffic = (Sent: ObjectStream.totalWritten, Received: ObjectStream.totalRead);
        if (traffic != displayedTraffic)
        {
            sentText = $"受信量{UIUtils.BytesToString(traffic.Received)} / 送信量{UIUtils.BytesToString(traffic.Sent)}";
            displayedTraffic = traffic;
        }
        if (Input.IsButtonHeld(0) || Input.Touches.Count > 0)
            return "";
        var player = GameEnvironment.GetCurrentPlayer()?.ToString() ?? "Player[null]";
        return $"{sentText}\n{AppName} {player}\n{GameEnvironment.GetVokSettings().ServerType} {DateTime.Now}";
    }

    protected override void OnStart()
    {
        label = SceneObject.GetComponent<Label>()!;
        (label.Text, label.FontSize, label.OutlineWidth, label.Color) = ("", 20, 1, Color.White);
        (label.Pivot, label.Alignment) = (Pivot.BottomRight, Pivot.BottomRight);
        var anchors = SceneObject.GetOrAddComponent<EdgeAnchors>();
        (anchors.Left, anchors.Right) = (new AnchoredEdge(0), new AnchoredEdge(-130));
        (anchors.Bottom, anchors.Top) = (new AnchoredEdge(0), new AnchoredEdge(150, 0));
        anchors.Place();
        SceneObject.GetOrAddComponent<Panel>().SortingOrder = 100;
    }

    protected override void OnUpdate() => label!.Text = GetLabelText();
}

/// <summary>Destroys its object as soon as it is created. Intended for debug menus in templates, but no template uses it at the moment.</summary>
public class DebugMenuGridComponent : Component
{
    protected override void OnCreate() => Scene.Destroy(SceneObject);
}
