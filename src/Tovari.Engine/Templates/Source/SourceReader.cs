/*
 * Reads XML text into a tree of SourceElement objects. Both public methods hand a delegate to the
 * private Read, which creates the reader, moves it to the root element and turns an XmlException
 * into a ContentException with file, line and column. ReadElement calls itself for child elements,
 * while ReadStartTag handles one tag with its attributes. They share a forward-only reader and use
 * its current node, so the order of calls matters.
 */
using System.Xml;

namespace Tovari.Engine;

/// <summary>Reads XML into elements with their positions in the file.</summary>
public static class SourceReader
{
    private static readonly XmlReaderSettings Settings = new()
    {
        IgnoreComments = true,
        IgnoreWhitespace = true,
        IgnoreProcessingInstructions = true,
        DtdProcessing = DtdProcessing.Prohibit,
    };

    public static SourceElement Read(string file, string text) => Read(file, text, static (xml, file) =>
    {
        var root = ReadElement(xml, file);
        // Reads on to the end of the text, because the reader only finds mistakes in what it has
        // read. Without this loop, a second root element would go unnoticed.
        while (xml.Read())
        {
        }
        return root;
    });

    /// <summary>Reads only the root element and its attributes.</summary>
    public static SourceElement ReadRoot(string file, string text) => Read(file, text, static (xml, file) => ReadStartTag(xml, file));

    private static SourceElement Read(string file, string text, Func<XmlReader, string, SourceElement> read)
    {
        try
        {
            using var xml = XmlReader.Create(new StringReader(text), Settings);
            xml.MoveToContent();
            return read(xml, file);
        }
        catch (XmlException error)
        {
            throw new ContentException(new SourcePlace(file, error.LineNumber, error.LinePosition), "XML", GetMessageWithoutPosition(error));
        }
    }

    /// <summary>Returns the message without the position, which <see cref="ContentMistake"/> adds itself.</summary>
    private static string GetMessageWithoutPosition(XmlException error)
    {
        var end = error.Message.LastIndexOf(" Line ", StringComparison.Ordinal);
        var text = end > 0 ? error.Message[..end] : error.Message;
        // For a single &, .NET reports an error while parsing an "EntityName".
        return text.Contains("EntityName") ? "Write &amp; instead of &" : text;
    }

    private static SourceElement ReadElement(XmlReader xml, string file)
    {
        // Must be read before ReadStartTag moves the reader to the attributes. An element such as
        // <a/> has no end tag, so the loop below would consume the nodes that follow it in the
        // parent.
        var isEmpty = xml.IsEmptyElement;
        var element = ReadStartTag(xml, file);
        if (isEmpty)
            return element;
        // Each nested call consumes its child's end tag, so an end tag seen here belongs to this
        // element.
        while (xml.Read() && xml.NodeType != XmlNodeType.EndElement)
        {
            if (xml.NodeType == XmlNodeType.Element)
                element.Children.Add(ReadElement(xml, file));
            else if (xml.NodeType is XmlNodeType.Text or XmlNodeType.CDATA)
                element.Text += xml.Value.Trim();
        }
        return element;
    }

    private static SourceElement ReadStartTag(XmlReader xml, string file)
    {
        var element = new SourceElement(xml.Name, GetPlace(xml, file));
        while (xml.MoveToNextAttribute())
            element.Attributes.Add(new SourceAttribute(xml.Name, xml.Value, GetPlace(xml, file)));
        return element;
    }

    private static SourcePlace GetPlace(XmlReader xml, string file)
    {
        // The position is that of the reader's current node, so this must be called before the
        // reader moves on.
        var at = (IXmlLineInfo)xml;
        return new SourcePlace(file, at.LineNumber, at.LinePosition);
    }
}
