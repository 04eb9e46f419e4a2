/*
 * Plays an XML script as a queue of steps. StartHint decides whether there is anything to tell,
 * and PlayNext then runs the steps in order. Highlights take effect at once and the loop goes on,
 * while a message or a camera movement leaves the loop and calls PlayNext again when it is done.
 * The world's Running state holds the current hint, and PlayNext does nothing for any other, so
 * late callbacks of a stopped hint have no effect. Finish cleans up and reports the result.
 */
using System.Numerics;
using System.Xml.Linq;
using Tovari.Engine;

namespace Tovari;

public enum BattleHintEndState
{
    /// <summary>
    /// The stage's category has no scripts, or the player knows the stage already.
    /// </summary>
    NoHint,
    /// <summary>
    /// The script was played to its end, or its file doesn't exist.
    /// </summary>
    Read,
    /// <summary>
    /// The player pressed the skip button of a message.
    /// </summary>
    Skipped,
}

/// <summary>
/// Explains a stage's base on the field, before the player attacks it. A script tells what to say, where to look and which
/// buildings to point at.
/// </summary>
public class BattleHintSequencer
{
    private const float ZoomRate = 0.93f;
    private const float SwipeRate = 0.92f;

    private readonly GameLogicComponent session = GameEnvironment.GetGameLogicComponent()!;
    private readonly int stageId;
    private readonly Queue<XElement> items;
    private readonly Action<BattleHintEndState> callback;
    /// <summary>
    /// Buildings pointed at now, by the id that the script gave them, so that a later "endeffect"
    /// can find them.
    /// </summary>
    private readonly Dictionary<string, BaseBuildingSpriteComponent> highlights = [];
    /// <summary>
    /// The latest message box, kept so that Stop can close it if it is still open.
    /// </summary>
    private MessageBoxUIAction? line;

    private BattleHintSequencer(int stageId, IEnumerable<XElement> items, Action<BattleHintEndState> callback)
        => (this.stageId, this.items, this.callback) = (stageId, new(items), callback);

    /// <summary>A stage of the stories counts as explained even when there is nothing to say about it.</summary>
    public static void StartHint(CampaignData.Stage stage, Action<BattleHintEndState> callback)
    {
        if (GetScriptPath(stage) is not { } path || IsKnown(stage))
        {
            callback(BattleHintEndState.NoHint);
            return;
        }
        // A missing script isn't an error. The stage isn't added to ToldStages here, so the next
        // start looks for the file again.
        if (Resources2.Load<TextAsset>(path, allowNull: true) is not { } script)
        {
            callback(BattleHintEndState.Read);
            return;
        }
        // Must come before the new hint is stored, or the old one's highlights and message box
        // would stay. The old callback isn't called.
        StopHint();
        var hint = new BattleHintSequencer(stage.id, XDocument.Parse(script.Text).Root!.Elements(), callback);
        // Must be set before PlayNext runs, because its loop ends at once for a hint that isn't
        // the current one.
        World.Current.State<Running>().Hint = hint;
        SoundManager.PlayBGM(BGMClips.PreBattle, SoundScene.BATTLE);
        // Behind the loading cover there is nothing to point at yet.
        hint.session.RegisterLoadEndAction(hint.PlayNext);
    }

    /// <summary>Ends the explanation without telling whoever waits for it.</summary>
    public static void StopHint()
    {
        var running = World.Current.State<Running>();
        running.Hint?.Stop();
        // Makes a PlayNext that is still to come, such as after a camera movement, return without
        // taking a step.
        running.Hint = null;
    }

    /// <summary>Who comes back after a retreat, or has won here already, has heard it.</summary>
    private static bool IsKnown(CampaignData.Stage stage)
        => World.Current.State<Running>().ToldStages.Contains(stage.id)
            || GameEnvironment.GetGameLogicComponent()!.SingleStageInfo is { StageResults.stars: > 0 };

    /// <summary>
    /// Returns null for categories without scripts. A side story with area 3 and stage 12 gives
    /// "StageStories/SubSinglePlayer/3/s12.xml" below the story path.
    /// </summary>
    internal static string? GetScriptPath(CampaignData.Stage stage) => stage.stageCategory switch
    {
        CampaignData.StageCategory.SingleStage => $"{GameEnvironment.StoryPath}StageStories/SinglePlayer/s{stage.id}.xml",
        CampaignData.StageCategory.SideStory => $"{GameEnvironment.StoryPath}StageStories/SubSinglePlayer/{stage.areaId}/s{stage.id}.xml",
        CampaignData.StageCategory.LimitedStory => $"{GameEnvironment.StoryPath}StageStories/LimitedSinglePlayer/{stage.areaId}/s{stage.id}.xml",
        _ => null,
    };

    /// <summary>
    /// A missing attribute counts as 0, but one that isn't an integer throws.
    /// </summary>
    private static int Read(XElement item, string attribute) => (int?)item.Attribute(attribute) ?? 0;

    private void PlayNext()
    {
        // Checked again before each step. Elements with unknown names are dropped, and the loop
        // takes the next one.
        while (World.Current.State<Running>().Hint == this)
        {
            if (!items.TryDequeue(out var item))
            {
                Finish(BattleHintEndState.Read);
                return;
            }
            switch (item.Name.LocalName)
            {
                case "talk" or "message":
                    Say((string?)item.Attribute("name"), item.Value.Replace("\\n", "\n"));
                    return;
                case "scroll":
                    Look(item);
                    return;
                case "starteffect":
                    PointAt((string?)item.Attribute("id") ?? "", Read(item, "x"), Read(item, "y"));
                    break;
                case "endeffect":
                    EndEffects((string?)item.Attribute("id") ?? "");
                    break;
            }
        }
    }

    private void Say(string? speaker, string text)
    {
        // The OK button continues with the next step, and the cancel button ends the whole
        // explanation.
        line = new MessageBoxUIAction(string.IsNullOrEmpty(speaker) ? "ヒント" : speaker, text, PlayNext, () => Finish(BattleHintEndState.Skipped))
        {
            OkSpriteName = "次へ",
            CancelSpriteName = "スキップ",
        };
        line.Perform();
        // The line is about the field: the window stands aside, and its shade keeps touches off without darkening what it shows.
        var window = line.View.PopupWindowComponent!;
        window.ModalCollider!.SceneObject.GetComponent<Widget>()!.Enabled = false;
        var place = window.SceneObject.FindInChildren("Frame")!.AddComponent<SideAnchor>();
        (place.Side, place.Offset) = (Pivot.Left, new Vector2(305, 0));
    }

    private void Look(XElement item)
    {
        var castle = session.Field!.Castle!.Position;
        // The rate is a percentage between the soft zoom limits: 0 is SoftMinZoom and 100 is
        // SoftMaxZoom. With limits of 10 and 20, a rate of 30 gives (30 * 20 + 70 * 10) / 100 =
        // 13. Script coordinates are doubled to get field coordinates.
        var (target, rate) = (string?)item.Attribute("mode") switch
        {
            "ZoomInCastle" => (castle, 30),
            "ZoomOutCastle" => (castle, 70),
            _ => (new VectorFixedPoint2(2 * Read(item, "x"), 2 * Read(item, "y")), Read(item, "rate")),
        };
        var pinch = GameEnvironment.GetCameraPinch()!;
        // Zoom and swipe end independently, so Arrive counts both down and only the later one
        // continues the script. Set before either starts, in case one arrives at once.
        var left = 2;
        pinch.ZoomTo((rate * pinch.SoftMaxZoom + (100 - rate) * pinch.SoftMinZoom) / 100, Arrive, ZoomRate);
        GameEnvironment.GetCameraSwipe()!.SwipeTo(target, Arrive, SwipeRate);

        void Arrive()
        {
            if (--left == 0)
                session.StartCoroutine(session.DelayAction(PlayNext));
        }
    }

    private void PointAt(string id, int x, int y)
    {
        var field = session.Field!;
        // Coordinates are doubled as in Look, so x=10 in the script is 20 on the map. An empty
        // place is an error in the script and throws, whereas an element without a building sprite
        // is passed over.
        var element = field.GetMapElement(field.Map.GetPosFromXY(2 * x, 2 * y))
            ?? throw new InvalidDataException($"強調表示に失敗。指定された座標に建物がありません(x={x}, y={y})");
        if (session.FieldComponent!.GetGameObject(element)?.GetComponent<BaseBuildingSpriteComponent>() is not { } sprite)
            return;
        // Throws if the id is still in use. A script must end an effect before it uses the id
        // again.
        highlights.Add(id, sprite);
        sprite.OnSelected(true);
    }

    private void EndEffects(string id)
    {
        // The id "all" matches every highlight, and an unknown id none. The matches are copied to
        // a list first, because the loop removes entries from the dictionary.
        foreach (var (known, sprite) in highlights.Where(highlight => id == "all" || id == highlight.Key).ToList())
        {
            // The building may have been destroyed since it was highlighted.
            if (sprite.Exists())
                sprite.OnSelected(false);
            highlights.Remove(known);
        }
    }

    private void Finish(BattleHintEndState state)
    {
        // Comes before the callback, so that the callback can start another hint without this one
        // clearing it. Skipped stages count as told too.
        StopHint();
        World.Current.State<Running>().ToldStages.Add(stageId);
        callback(state);
    }

    private void Stop()
    {
        EndEffects("all");
        if (line is { View.IsCreated: true })
            line.View.Close();
    }

    private class Running
    {
        public BattleHintSequencer? Hint { get; set; }

        /// <summary>
        /// Ids of the stages whose explanation has been read or skipped, which IsKnown checks.
        /// </summary>
        public HashSet<int> ToldStages { get; } = [];
    }
}
