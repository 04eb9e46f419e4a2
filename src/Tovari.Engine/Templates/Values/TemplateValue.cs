using System.Collections;

namespace Tovari.Engine;

/// <summary>How to get the value of a field for one more copy of a template.</summary>
internal abstract class TemplateValue
{
    /// <param name="made">All objects and components of the copy by <see cref="TemplatePart.Index"/>.</param>
    public abstract object? Make(EngineObject[] made);

    public sealed class Constant(object? value) : TemplateValue
    {
        public override object? Make(EngineObject[] made) => value;
    }

    /// <summary>Another object or component of the same copy.</summary>
    public sealed class Inside : TemplateValue
    {
        public TemplatePart? Target { get; set; }

        public bool WantsTransform { get; init; }

        public override object? Make(EngineObject[] made)
        {
            if (Target == null)
                return null;
            var found = made[Target.Index];
            return WantsTransform ? ((SceneObject)found).Transform : found;
        }
    }

    /// <summary>Loaded when first needed, and anew after its pack was unloaded.</summary>
    public sealed class Asset(Type type, string path) : TemplateValue
    {
        private object? loaded;

        public override object? Make(EngineObject[] made)
        {
            if (loaded is null or EngineObject { Lifetime: Lifetime.Destroyed })
                loaded = World.Current.Module<AssetStore>().Load(type, path);
            return loaded;
        }
    }

    public sealed class List(Type list, Type item, List<TemplateValue> values) : TemplateValue
    {
        public override object Make(EngineObject[] made)
        {
            if (list.IsArray)
            {
                var array = Array.CreateInstance(item, values.Count);
                for (var i = 0; i < values.Count; i++)
                    array.SetValue(values[i].Make(made), i);
                return array;
            }
            var result = (IList)Activator.CreateInstance(typeof(List<>).MakeGenericType(item))!;
            foreach (var value in values)
                result.Add(value.Make(made));
            return result;
        }
    }

    public sealed class Record(Type type, List<TemplateField> fields) : TemplateValue
    {
        public override object Make(EngineObject[] made)
        {
            var record = Activator.CreateInstance(type, nonPublic: true)!;
            foreach (var field in fields)
                field.Apply(record, made);
            return record;
        }
    }
}
