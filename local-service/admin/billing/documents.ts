import Papa from 'papaparse'

/** A table with a title, to be written as a CSV or PDF file */
export interface Document {
  title: string
  subtitle: string
  columns: string[]
  rows: (string | number)[][]
}

const file = (content: string | Uint8Array, type: string) =>
  new Response(Buffer.from(content), { headers: { 'Content-Type': type } })

export const asCsv = ({ columns, rows }: Document) =>
  file(Papa.unparse([columns, ...rows], { escapeFormulae: /^[=+@\t\r]|^-(?![\d.]+$)/ }), 'text/csv; charset=utf-8')

const page = { width: 792, height: 612, margin: 48, line: 18, textSize: 9 }

export async function asPdf({ title, subtitle, columns, rows }: Document) {
  // Import pdf-lib only when needed: it loads slowly, and most runs never write a PDF.
  const { PDFDocument, StandardFonts } = await import('pdf-lib')
  const pdf = await PDFDocument.create()
  pdf.setTitle(title)
  const plain = await pdf.embedFont(StandardFonts.Helvetica)
  const bold = await pdf.embedFont(StandardFonts.HelveticaBold)
  const known = new Set(plain.getCharacterSet())
  const printable = (text: string | number) =>
    [...String(text)].map((letter) => (known.has(letter.codePointAt(0) ?? 0) ? letter : '?')).join('')

  const { width, height, margin, line, textSize } = page
  const columnWidth = (width - 2 * margin) / columns.length
  const top = height - margin - 3 * line
  const rowsOnPage = Math.floor((top - margin) / line)
  for (let first = 0; first === 0 || first < rows.length; first += rowsOnPage) {
    const sheet = pdf.addPage([width, height])
    sheet.drawText(printable(title), { x: margin, y: height - margin, size: 16, font: bold })
    sheet.drawText(printable(subtitle), { x: margin, y: height - margin - line, size: 10, font: plain })
    for (const [row, cells] of [columns, ...rows.slice(first, first + rowsOnPage)].entries()) {
      for (const [column, cell] of cells.entries()) {
        const isLast = column === columns.length - 1
        sheet.drawText(printable(cell).slice(0, isLast ? undefined : Math.floor(columnWidth / (textSize / 2))), {
          x: margin + column * columnWidth,
          y: top - row * line,
          size: textSize,
          font: row === 0 ? bold : plain,
        })
      }
    }
  }
  return file(await pdf.save(), 'application/pdf')
}
