using System.Runtime.CompilerServices;
using Tovari.Engine;

namespace Tovari;

/// <summary>Provides the model with what it can't reference: the folder of the player's files, the content, and types of this assembly.</summary>
internal static class ModelBinding
{
    [ModuleInitializer]
    internal static void Bind()
    {
        FileUtils.DataFolder = static () => Storage.DataFolder;
        FileUtils.LockDataFolder = Storage.LockDataFolder;
        FileUtils.TextAssetSource = LoadTextAssetBytes;
        FileUtils.SavedObservers += static filenames => GameLogicComponent.Instance?.UnsavedFiles.TryRemove(filenames[0], out _);
        FileUtils.SaveFailedObservers += static (filenames, data) => GameLogicComponent.Instance?.StoreUnsavedFile(filenames, data);
        FlatBuffersIndex.Add<HitboxList, HitboxData>("HBDT");
        SerializeUtils.binder.Add(typeof(ModelBinding).Assembly);
    }

    private static byte[] LoadTextAssetBytes(string path)
    {
        var asset = Resources2.Load<TextAsset>(path, allowNull: false)!;
        // The caller only needs the bytes, which stay valid after the release.
        Resources2.Release(asset);
        return asset.Bytes;
    }
}
