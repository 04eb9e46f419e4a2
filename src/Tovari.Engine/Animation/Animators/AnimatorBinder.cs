/*
 * Turns the element tree of an animator file into an AnimatorDefinition, in two passes over the
 * same plan. The first adds parameters, clips, states without content and the behaviours of the
 * root. The second gives each state its clip, transitions and behaviours, then adds the
 * transitions from any state, looking up names that the first pass stored. Mistakes are collected,
 * so methods carry on with a substitute or leave an entry out after reporting one. Bind throws
 * them all together at the end and returns the plan only if there are none.
 */
using System.Globalization;
using System.Text.RegularExpressions;

namespace Tovari.Engine;

/// <summary>Reads the elements of an animator file.</summary>
internal sealed partial class AnimatorBinder : ValueBinder
{
    private const string Exit = "Exit";

    private readonly AnimatorDefinition plan;

    private AnimatorBinder(AnimatorDefinition plan) => this.plan = plan;

    public static AnimatorDefinition Bind(SourceElement root, string name, IAssetCatalog? assets = null)
    {
        var binder = new AnimatorBinder(new AnimatorDefinition(name)) { Assets = assets };
        // Thrown at once instead of collected, because the children of another root would only add
        // misleading mistakes.
        if (root.Name != "Animator")
            throw new ContentException(root.Place, "ANM01", "The root element of an animator file must be <Animator>");
        binder.BindAll(root);
        if (binder.Mistakes.Count > 0)
            throw new ContentException(binder.Mistakes);
        return binder.plan;
    }

    private void BindAll(SourceElement root)
    {
        // Transitions are read last, because they can refer to states and parameters further down.
        foreach (var element in root.Children)
        {
            switch (element.Name)
            {
                case "bool" or "int" or "float" or "trigger":
                    BindParameter(element);
                    break;
                case "clip":
                    BindClip(element, GetName(element));
                    break;
                case "state":
                    BindState(element);
                    break;
                // Left for the second pass. Without this case, the default would take the element
                // for a behaviour.
                case "any":
                    break;
                default:
                    BindBehaviour(element, plan.Behaviours);
                    break;
            }
        }
        var states = root.Children.FindAll(e => e.Name == "state");
        // Pairing by index works because BindState adds exactly one state per element, even if it
        // reports a duplicate or a missing name.
        for (var i = 0; i < states.Count; i++)
            BindStateContent(states[i], plan.States[i]);
        foreach (var transition in root.Children.Where(e => e.Name == "any").SelectMany(e => e.Children))
            BindTransition(transition, plan.AnyStateTransitions);
    }

    private void BindParameter(SourceElement element)
    {
        // A missing value becomes "0", which parses as a number, so the attribute exists whenever
        // the branch below reads it.
        var text = element["value"] ?? "0";
        // A value that isn't a number must be true or false, stored as 1 or 0.
        if (!ValueParser.TryParse<double>(text, out var start))
            start = Read(element.FindAttribute("value")!, false) ? 1 : 0;
        // Of the element's type, only whether it is a trigger is kept. An int with the value 0.5
        // therefore starts at 0.5, and a bool with "true" at 1.
        var parameter = new AnimatorParameter(GetName(element), element.Name == "trigger", start);
        if (plan.FindParameterIndex(parameter.Name) >= 0)
            ReportMistake(element.Place, "ANM02", $"The parameter {parameter.Name} is defined twice");
        plan.Parameters.Add(parameter);
    }

    private void BindState(SourceElement element)
    {
        var name = GetName(element);
        // FindState also compares names with the layer, so "Base Layer.Run" after "Run" counts as
        // a duplicate.
        if (plan.FindState(name) != null)
            ReportMistake(element.Place, "ANM02", $"The state {name} is defined twice");
        var speed = element.FindAttribute("speed") is { } written ? Read(written, 1f) : 1;
        if (speed <= 0)
            ReportMistake(element.Place, "ANM03", "The speed of a state must be above 0");
        // The count before adding is the new state's own position in the list, which its Index
        // must equal.
        plan.States.Add(new StateDefinition(name, plan.States.Count, speed));
        // Without a "clip" attribute, the state's element also defines the clip.
        if (element["clip"] == null)
            BindClip(element, name);
    }

    private void BindStateContent(SourceElement element, StateDefinition state)
    {
        // Falls back to the clip that BindState read from this same element and stored under the
        // state's name.
        var clip = element["clip"] ?? state.Name;
        if (plan.FindClip(clip) is { } found)
            state.Clip = found;
        else
            ReportMistake(element.Place, "ANM04", $"There is no clip {clip}");
        // Without a "clip" attribute, BindClip has already read the move and call elements, so
        // they are passed over here. With one, nothing has read them, and they are reported.
        foreach (var child in element.Children)
        {
            // Behaviours are named like their classes, so they begin with a capital letter.
            if (child.Name is "to")
                BindTransition(child, state.Transitions);
            else if (char.IsUpper(child.Name[0]))
                BindBehaviour(child, state.Behaviours);
            else if (element["clip"] != null || child.Name is not ("move" or "call"))
                ReportMistake(child.Place, "ANM05", $"This state can't contain {child}. A state can contain <to> and behaviours. If it has no \"clip\" attribute, also <move> and <call>.");
        }
    }

    private void BindClip(SourceElement element, string name)
    {
        var tracks = new List<ClipTrack>();
        var calls = new List<ClipCall>();
        // Other children are only a mistake in a clip element. In a state they can be transitions
        // or behaviours, which BindStateContent checks.
        foreach (var child in element.Children)
        {
            if (child.Name == "move")
                BindTracks(child, tracks);
            else if (child.Name == "call")
                calls.Add(new ClipCall(child.FindAttribute("time") is { } time ? Read(time, 0f) : 0, child["method"] ?? "", child["value"], child.Place));
            else if (element.Name == "clip")
                ReportMistake(child.Place, "ANM05", $"A clip can only contain <move> and <call>, not {child}");
        }
        // Null lets the clip end at its last key or call.
        float? length = element.FindAttribute("length") is { } written ? Read(written, 0f) : null;
        var clip = new AnimationClip(name, tracks, calls, length, element.FindAttribute("loop") is { } loop && Read(loop, false));
        // Only a written length can cause this: with length 1, a call at 1.2 is reported, but one
        // at exactly 1 isn't.
        foreach (var late in calls.Where(c => c.Time > clip.Length))
            ReportMistake(late.Place, "ANM06", $"{late.Method} is called after the end of the clip");
        if (!plan.Clips.TryAdd(name, clip))
            ReportMistake(element.Place, "ANM02", $"The clip {name} is defined twice");
    }

    private void BindTracks(SourceElement element, List<ClipTrack> to)
    {
        // Every attribute except "at" is a track for the field it names. "0:1 0.5:2" gives two
        // keys, while "5" gives a single key at time 0. Whether the object and field exist isn't
        // checked here, but in AnimatorTargetValidator.
        foreach (var attribute in element.Attributes)
        {
            if (attribute.Name == "at")
                continue;
            if (ClipKey.ParseAll(attribute.Value) is { } keys)
                to.Add(new ClipTrack(element["at"] ?? "", attribute.Name, keys, attribute.Place));
            else
                ReportMistake(attribute.Place, "ANM07", $"\"{attribute.Value}\" isn't a list of keys in the order of their times, such as \"0:1 0.5:2\"");
        }
    }

    private void BindBehaviour(SourceElement element, List<TemplateValue> to)
    {
        // Stores the type and its field values, not an instance, because animators share the plan
        // but each has its own behaviours.
        if (TemplateTypes.FindBehaviour(element.Name) is { } type)
            to.Add(new TemplateValue.Record(type, BindFields(type, element)));
        else
            ReportMistake(element.Place, "ANM08", $"{element.Name} isn't the name of a state behaviour");
    }

    private void BindTransition(SourceElement element, List<TransitionDefinition> to)
    {
        var target = element["state"] ?? "";
        var next = plan.FindState(target);
        // A null target state means leaving the machine. A state that is itself named "Exit" is
        // found first and wins.
        if (element.Name != "to" || next == null && target != Exit)
            ReportMistake(element.Place, "ANM09", $"Expected <to state=\"Name\" when=\"Parameter\"/> with the name of an existing state, but got {element} with the state \"{target}\"");
        // All parts must hold: "Speed > 2, !Dead" gives two conditions. Invalid parts come back as
        // null and are dropped by OfType, after being reported.
        var conditions = (element["when"] ?? "").Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries)
            .Select(text => BindCondition(text, element.FindAttribute("when")!.Place)).OfType<AnimatorCondition>().ToList();
        float? after = element.FindAttribute("after") is { } written ? Read(written, 1f) : null;
        // With neither, the transition would be possible at any time.
        if (element["when"] == null && after == null)
            ReportMistake(element.Place, "ANM09", "A transition needs when=\"…\", after=\"…\" or both");
        to.Add(new TransitionDefinition(next, conditions, after, conditions.Exists(c => plan.Parameters[c.Parameter].IsTrigger)));
    }

    private AnimatorCondition? BindCondition(string text, SourcePlace place)
    {
        var parts = ConditionPattern().Match(text);
        // A malformed text and an unknown parameter both give -1 and share one message. Returning
        // null keeps -1 from being used as an index in BindTransition.
        var parameter = parts.Success ? plan.FindParameterIndex(parts.Groups[2].Value) : -1;
        if (parameter < 0)
        {
            ReportMistake(place, "ANM09", $"\"{text}\" isn't a condition. Write \"Name\", \"!Name\" or \"Name > 2\" with the name of a parameter.");
            return null;
        }
        var negated = parts.Groups[1].Length > 0;
        // Without an operator, "Name" requires that the parameter isn't 0, and "!Name" that it is 0.
        if (parts.Groups[3].Length == 0)
            return new AnimatorCondition(parameter, AnimatorCondition.Comparison.Equal, 0, !negated);
        // The pattern admits five operators, so the default case is "=".
        var test = parts.Groups[3].Value switch
        {
            ">" => AnimatorCondition.Comparison.Above,
            "<" => AnimatorCondition.Comparison.Below,
            ">=" => AnimatorCondition.Comparison.AtLeast,
            "<=" => AnimatorCondition.Comparison.AtMost,
            _ => AnimatorCondition.Comparison.Equal,
        };
        // "!" reverses the whole comparison: "!Speed > 2" is met at 2 or below. The invariant
        // culture reads "2.5" alike under all regional settings.
        return new AnimatorCondition(parameter, test, double.Parse(parts.Groups[4].Value, CultureInfo.InvariantCulture), negated);
    }

    private string GetName(SourceElement element)
    {
        // An empty name counts as missing. The empty substitute lets reading go on, so that later
        // mistakes are found too.
        if (element["name"] is { Length: > 0 } name)
            return name;
        ReportMistake(element.Place, "ANM02", $"{element} needs a name");
        return "";
    }

    /// <summary>Groups: "!", name of the parameter, operator, number.</summary>
    [GeneratedRegex(@"^(!?)\s*([^\s<>=!]+)\s*(?:(>=|<=|>|<|=)\s*(-?\d*\.?\d+))?$")]
    private static partial Regex ConditionPattern();
}
