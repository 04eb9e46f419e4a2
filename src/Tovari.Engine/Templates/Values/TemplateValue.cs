using System.Collections;

namespace Tovari.Engine;

/// <summary>A value in a template or another content file. For a template, <see cref="Make"/> is called for each copy.</summary>
internal abstract class TemplateValue
{
    /// <param name="createdObjects">All objects and components of the copy by <see cref="TemplateNode.Index"/>.</param>
    public abstract object? Make(EngineObject[] createdObjects);

    public sealed class Constant(object? value) : TemplateValue
    {
        public override object? Make(EngineObject[] createdObjects) => value;
    }

    /// <summary>An object or component of the same copy.</summary>
    public sealed class Reference : TemplateValue
    {
        public TemplateNode? Target { get; set; }

        /// <summary>Whether the value is the target's transform. Transforms aren't nodes of the template themselves.</summary>
        public bool IsTransform { get; init; }

        public override object? Make(EngineObject[] createdObjects)
        {
            if (Target == null)
                return null;
            var found = createdObjects[Target.Index];
            return IsTransform ? ((SceneObject)found).Transform : found;
        }
    }

    /// <summary>
    /// An asset. It is loaded on first use, and again if it was destroyed since. It isn't released here, because objects outlive their template:
    /// <see cref="AssetStore.ReleaseUnused()"/> frees it when nothing refers to it any more.
    /// </summary>
    public sealed class Asset(Type type, string path) : TemplateValue
    {
        private object? loaded;

        public string Path => path;

        public override object? Make(EngineObject[] createdObjects)
        {
            if (AssetStore.IsNullOrDestroyed(loaded))
                loaded = World.Current.Module<AssetStore>().LoadReferenced(type, path);
            return loaded;
        }
    }

    public sealed class List(Type list, List<TemplateValue> values) : TemplateValue
    {
        private readonly Type item = GetItemType(list)!;

        /// <summary>The class of the list to create, because the field's type can be an interface. Null for arrays.</summary>
        private readonly Type? concreteListType = list.IsArray ? null : typeof(List<>).MakeGenericType(GetItemType(list)!);

        /// <summary>Returns T for T[], List&lt;T&gt; and the generic interfaces of List&lt;T&gt;; null for all other types.</summary>
        public static Type? GetItemType(Type list)
        {
            if (list.IsArray)
                return list.GetArrayRank() == 1 ? list.GetElementType() : null;
            return list.IsGenericType && list.GetGenericArguments() is [var item] && list.IsAssignableFrom(typeof(List<>).MakeGenericType(item)) ? item : null;
        }

        public override object Make(EngineObject[] createdObjects)
        {
            var result = concreteListType == null ? Array.CreateInstance(item, values.Count) : (IList)Activator.CreateInstance(concreteListType)!;
            for (var i = 0; i < values.Count; i++)
            {
                if (concreteListType == null)
                    result[i] = values[i].Make(createdObjects);
                else
                    result.Add(values[i].Make(createdObjects));
            }
            return result;
        }
    }

    public sealed class Record(Type type, List<MemberValue> fields) : TemplateValue
    {
        public override object Make(EngineObject[] createdObjects)
        {
            var record = Activator.CreateInstance(type, nonPublic: true)!;
            foreach (var field in fields)
                field.Apply(record, createdObjects);
            return record;
        }
    }
}
