namespace Tovari.Engine;

/// <summary>Reads a file that contains one record, such as a settings file. The record's fields are written as in templates.</summary>
internal sealed class RecordBinder : ValueBinder
{
    public static TemplateValue Bind(SourceElement root, IAssetCatalog? assets = null)
    {
        if (TemplateTypes.FindRecord(root.Name) is not { } type)
            throw new ContentException(root.Place, "TMP10", $"{root.Name} isn't the name of a record class");
        var binder = new RecordBinder { Assets = assets };
        var record = new TemplateValue.Record(type, binder.BindFields(type, root));
        if (binder.Mistakes.Count > 0)
            throw new ContentException(binder.Mistakes);
        return record;
    }
}
