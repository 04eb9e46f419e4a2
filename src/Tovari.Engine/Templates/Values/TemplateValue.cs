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

    /// <summary>
    /// Loaded when first needed, and anew after its pack was unloaded. The use is never given back, because objects outlive
    /// their template: <see cref="AssetStore.ReleaseUnused"/> frees what none of them shows.
    /// </summary>
    public sealed class Asset(Type type, string path) : TemplateValue
    {
        private object? loaded;

        public string Path => path;

        public override object? Make(EngineObject[] made)
        {
            if (AssetStore.IsGone(loaded))
                loaded = World.Current.Module<AssetStore>().LoadReferenced(type, path);
            return loaded;
        }
    }

    public sealed class List(Type list, List<TemplateValue> values) : TemplateValue
    {
        private readonly Type item = ItemTypeOf(list)!;
        private readonly Type? growing = list.IsArray ? null : typeof(List<>).MakeGenericType(ItemTypeOf(list)!);

        /// <summary>Null for everything but arrays, lists and the interfaces that a list fits.</summary>
        public static Type? ItemTypeOf(Type list)
        {
            if (list.IsArray)
                return list.GetArrayRank() == 1 ? list.GetElementType() : null;
            return list.IsGenericType && list.GetGenericArguments() is [var item] && list.IsAssignableFrom(typeof(List<>).MakeGenericType(item)) ? item : null;
        }

        public override object Make(EngineObject[] made)
        {
            var result = growing == null ? Array.CreateInstance(item, values.Count) : (IList)Activator.CreateInstance(growing)!;
            for (var i = 0; i < values.Count; i++)
            {
                if (growing == null)
                    result[i] = values[i].Make(made);
                else
                    result.Add(values[i].Make(made));
            }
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
