import { SaxesParser } from 'saxes'
import { addDays } from '#common/core/days.ts'
import { roundDecimal, trimDecimal } from '#common/core/decimals.ts'
import { decodeUnicode } from '#common/core/text/decodeText.ts'
import { type Archive, openArchive } from '#common/crm/imports/openArchive.ts'
import { SourceError } from '#common/crm/imports/sourceIssues.ts'

/**
 * What a spreadsheet program has made of a cell. Only texts and plain numbers are certain to be what somebody has typed, and a number may
 * have lost the zeros at its beginning. An `AMOUNT` looks otherwise than it is and means the same, as "1,234.50"; what a
 * `FORMATTED_NUMBER` means, such as "15%", only its format tells.
 */
export type CellKind =
  | 'TEXT'
  | 'NUMBER'
  | 'UNSAFE_NUMBER'
  | 'AMOUNT'
  | 'FORMATTED_NUMBER'
  | 'DATE'
  | 'BOOLEAN'
  | 'ERROR'

export interface SheetRow {
  /** Its number in the sheet. */
  line: number
  cells: string[]
  /** Of the cells that are no texts, by their column. */
  kinds: Map<number, CellKind>
  /** The columns in which a formula has brought what stands there. */
  formulas: Set<number>
  isHidden: boolean
}

export interface Sheet {
  rows: SheetRow[]
  hasHiddenColumns: boolean
}

/** ECMA-376, as programs write it now and as it is more strictly. */
const namespaces = {
  main: ['http://schemas.openxmlformats.org/spreadsheetml/2006/main', 'http://purl.oclc.org/ooxml/spreadsheetml/main'],
  office: [
    'http://schemas.openxmlformats.org/officeDocument/2006/relationships',
    'http://purl.oclc.org/ooxml/officeDocument/relationships',
  ],
  package: ['http://schemas.openxmlformats.org/package/2006/relationships'],
}

const MOST = { sheets: 50, letters: 10_000, safeDigits: 15, places: 4, depth: 50, attributes: 200 }
const HIGHEST_ROW = 1_048_576

type Attributes = Readonly<Record<string, string>>

interface Handlers {
  open: (name: string, attributes: Attributes) => void
  close?: (name: string) => void
  text?: (text: string) => void
}

/** By which this namespace goes in an element: "" or such as "x:". Nothing if that does not name it. */
const prefixOf = (attributes: Attributes, own: readonly string[]) =>
  Object.entries(attributes).flatMap(([name, value]) =>
    own.includes(value) && /^xmlns(:|$)/.test(name) ? [name === 'xmlns' ? '' : `${name.slice(6)}:`] : [],
  )[0]

/**
 * Goes through the elements of one part. Those of other namespaces are passed over, with all that is in them. The parser knows namespaces
 * too, but takes twice as long with them.
 */
function readXml(
  archive: Archive,
  part: string,
  root: string,
  own: readonly string[],
  { open, close, text }: Handlers,
) {
  const parser = new SaxesParser({ xmlns: false, position: false })
  let prefix = ''
  let depth = 0
  /** How deep it is in what is passed over. */
  let foreign = 0
  let attributes = 0
  const fail = (): never => {
    throw new SourceError('damaged')
  }
  parser.on('error', fail)
  parser.on('doctype', fail) // with entities a few lines grow beyond all bounds
  parser.on('attribute', () => {
    if (++attributes > MOST.attributes) fail()
  })
  parser.on('opentag', ({ name, attributes: given }) => {
    attributes = 0
    if (!depth) {
      prefix = prefixOf(given, own) ?? fail()
      if (name !== prefix + root) fail()
    }
    if (++depth > MOST.depth) fail()
    const isOwn =
      name.startsWith(prefix) && !name.includes(':', prefix.length) && (!given.xmlns || own.includes(given.xmlns))
    if (foreign || !isOwn) foreign++
    else open(prefix ? name.slice(prefix.length) : name, given)
  })
  parser.on('closetag', ({ name }) => {
    depth--
    if (foreign) foreign--
    else close?.(prefix ? name.slice(prefix.length) : name)
  })
  const onText = (found: string) => {
    if (!foreign) text?.(found)
  }
  parser.on('text', onText)
  parser.on('cdata', onText)
  parser.write(decodeUnicode(archive.read(part)) ?? fail()).close()
}

interface Relation {
  type: string
  target: string
}

/** What a part says of others. `''`: the package itself. */
function readRelations(archive: Archive, part: string) {
  const folder = part.slice(0, part.lastIndexOf('/') + 1)
  const relations = new Map<string, Relation & { isExternal: boolean }>()
  readXml(archive, `${folder}_rels/${part.slice(folder.length)}.rels`, 'Relationships', namespaces.package, {
    open(name, attributes) {
      if (name !== 'Relationship') return
      const [id, type = '', target = ''] = [attributes.Id, attributes.Type, attributes.Target]
      if (!id || relations.has(id)) throw new SourceError('damaged')
      const isExternal = (attributes.TargetMode ?? 'Internal') !== 'Internal'
      relations.set(id, { type: type.slice(type.lastIndexOf('/') + 1), target, isExternal })
    },
  })
  /** Where a part lies in the archive. */
  const resolve = ({ target, isExternal }: Relation & { isExternal: boolean }) => {
    if (isExternal || /^([a-z][a-z\d+.-]*:|\/\/)/i.test(target)) throw new SourceError('external')
    const path: string[] = []
    for (const step of (target.startsWith('/') ? target : folder + target).split('/'))
      if (step === '..') path.pop()
      else if (step && step !== '.') path.push(step)
    return path.join('/')
  }
  const ofType = (type: string) => [...relations.values()].filter(relation => relation.type === type)
  return { relations, resolve, ofType }
}

/** "_x000D_" stands for a character that XML can not hold. */
const unescapeText = (text: string) =>
  text.includes('_x')
    ? text.replace(/_x([\da-f]{4})_/gi, (_, code: string) => String.fromCharCode(parseInt(code, 16)))
    : text

/** The texts that cells name by their number. Only what is read aloud is left out. */
function readTexts(archive: Archive, part: string) {
  const texts: string[] = []
  let text = ''
  let isText = false
  let isSound = 0
  readXml(archive, part, 'sst', namespaces.main, {
    open(name) {
      if (name === 'si') text = ''
      else if (name === 'rPh') isSound++
      isText = name === 't' && !isSound
    },
    close(name) {
      if (name === 'si') texts.push(unescapeText(text))
      else if (name === 'rPh') isSound--
      isText = false
    },
    text(found) {
      if (isText) text += found
    },
  })
  return texts
}

/** Of each style of cells, how numbers look in it: the number of a usual format, or a pattern. */
function readFormats(archive: Archive, part: string) {
  const patterns = new Map<string, string>()
  const formats: (string | number)[] = []
  let isCells = false
  readXml(archive, part, 'styleSheet', namespaces.main, {
    open(name, attributes) {
      if (name === 'numFmt') patterns.set(attributes.numFmtId ?? '', attributes.formatCode ?? '')
      else if (name === 'cellXfs') isCells = true
      else if (name === 'xf' && isCells) {
        const id = attributes.numFmtId ?? '0'
        formats.push(patterns.get(id) ?? Number(id))
      }
    },
    close(name) {
      if (name === 'cellXfs') isCells = false
    },
  })
  return formats
}

/** Formats in which a number looks as it is: general, whole, and text. */
const plainFormats: readonly (string | number)[] = [0, 1, 49, 'General', '0', '@']

/** A number without an exponent, or nothing if that is none. */
function toPlainNumber(text: string) {
  const parts = /^(-?)(\d*)(?:\.(\d*))?(?:e([+-]?\d{1,3}))?$/i.exec(text)
  if (!parts || !(parts[2] || parts[3])) return
  const [, sign = '', whole = '', fraction = '', exponent = '0'] = parts
  const digits = whole + fraction
  const point = whole.length + Number(exponent)
  const padded = point > 0 ? digits.padEnd(point, '0') : digits.padStart(digits.length - point, '0')
  const at = Math.max(point, 0)
  const [front, behind] = [padded.slice(0, at).replace(/^0+(?=\d)/, '') || '0', padded.slice(at)]
  return trimDecimal(`${sign}${front}${behind && `.${behind}`}`)
}

/** The usual formats that have a number instead of a pattern (ECMA-376, 18.8.30), as far as they are no plain ones. */
const usualFormats: [kind: CellKind, from: number, to: number][] = [
  ['AMOUNT', 2, 8],
  ['FORMATTED_NUMBER', 9, 10],
  ['AMOUNT', 11, 13],
  ['DATE', 14, 17],
  ['FORMATTED_NUMBER', 18, 21],
  ['DATE', 22, 22],
  ['DATE', 27, 36],
  ['AMOUNT', 37, 44],
  ['FORMATTED_NUMBER', 45, 47],
  ['AMOUNT', 48, 48],
  ['DATE', 50, 58],
]

/** What a number is that looks like this. */
function kindOfFormat(format: string | number): CellKind {
  if (plainFormats.includes(format)) return 'NUMBER'
  if (typeof format === 'number')
    return usualFormats.find(([, from, to]) => format >= from && format <= to)?.[0] ?? 'FORMATTED_NUMBER'
  // Words, colours and currencies stand in quotes and brackets, or behind one of these signs.
  const pattern = format.replaceAll(/"[^"]*"|\[[^\]]*\]|[\\_*]./g, '').split(';')[0]!
  if (/[yd]/i.test(pattern) || (/m/i.test(pattern) && !/[hs]/i.test(pattern))) return 'DATE'
  // A comma behind the last digit shows thousands as ones.
  return /%|[hms]|[#0?],+(?![#0?,])/i.test(pattern) ? 'FORMATTED_NUMBER' : 'AMOUNT'
}

/** The currency that a format writes beside its numbers. The usual formats have that of whoever looks at them. */
const currencyOfFormat = (format: string | number) =>
  typeof format === 'string' ? (/\[\$([^\]-]+)/.exec(format)?.[1]?.trim() ?? /\p{Sc}/u.exec(format)?.[0]) : undefined

/** Programs count days from here, or from where others once began. Before March 1900 they disagree. */
const firstDays = { usual: '1899-12-30', since1904: '1904-01-01' }
const FIRST_CERTAIN = 61

interface Format {
  kind: CellKind
  currency?: string
  /** Of a code that always has so many digits. */
  length?: number
}
/** All that a format says. Many cells have the same. */
const readFormat = (format: string | number): Format => ({
  kind: kindOfFormat(format),
  currency: currencyOfFormat(format),
  length: /^0{2,30}$/.test(String(format)) ? String(format).length : undefined,
})
const general = readFormat(0)

function readNumber(stored: string, format: Format, firstDay: string): [CellKind, string] {
  const number = toPlainNumber(stored)
  const digits = number?.replace(/[-.]/g, '').replace(/^0+/, '').length ?? Infinity
  // What a program has computed has more digits than it reckons with: 0.1 + 0.2 is 0.30000000000000004.
  if (number?.includes('.') && digits > MOST.safeDigits && Math.abs(Number(number)) < 10 ** MOST.safeDigits) {
    const [kind, counted] = readNumber(Number(number).toPrecision(MOST.safeDigits), format, firstDay)
    return [kind === 'NUMBER' ? 'AMOUNT' : kind, counted]
  }
  if (number === undefined || digits > MOST.safeDigits) return ['UNSAFE_NUMBER', stored]
  const { kind, length } = format
  if (length && /^\d+$/.test(number)) return ['NUMBER', number.padStart(length, '0')]
  // A third of a price is shown with fewer places, and no price has more.
  if (kind === 'AMOUNT' && /\.\d{5}/.test(number)) return [kind, trimDecimal(roundDecimal(number, MOST.places))]
  if (kind !== 'DATE') return [kind, number]
  const day = Math.floor(Number(number))
  return day < FIRST_CERTAIN || day > 2_958_465 ? ['FORMATTED_NUMBER', number] : [kind, addDays(firstDay, day)]
}

/** "BC12" stands in column 54 of row 12. */
function readPlace(place: string): [column: number, row: number] {
  const [, letters, row] = /^([A-Z]{1,3})([1-9]\d{0,6})$/.exec(place) ?? []
  if (!letters || Number(row) > HIGHEST_ROW) throw new SourceError('rowOrder')
  return [letters.split('').reduce((sum, letter) => sum * 26 + letter.charCodeAt(0) - 64, 0) - 1, Number(row)]
}

/** A workbook that somebody has sent, as programs write it (ECMA-376). `most`: how much a sheet may hold. */
export function openWorkbook(bytes: Uint8Array, most: { rows: number; columns: number }) {
  const archive = openArchive(bytes)
  const root = readRelations(archive, '')
  const [book, ...others] = root.ofType('officeDocument')
  if (!book || others.length) throw new SourceError('archive')
  const part = root.resolve(book)
  const { relations, resolve, ofType } = readRelations(archive, part)
  const sheets: { name: string; isHidden: boolean; part: string }[] = []
  let around = ''
  let firstDay = firstDays.usual
  readXml(archive, part, 'workbook', namespaces.main, {
    open(name, attributes) {
      if (name === 'workbookPr' && /^(1|true)$/.test(attributes.date1904 ?? '')) firstDay = firstDays.since1904
      if (name === 'workbook') around = prefixOf(attributes, namespaces.office) ?? ''
      if (name !== 'sheet') return
      const office = prefixOf(attributes, namespaces.office) ?? around
      const relation = relations.get(attributes[`${office}id`] ?? '')
      // A sheet can also be a chart.
      if (relation?.type !== 'worksheet') return
      const isHidden = (attributes.state ?? 'visible') !== 'visible'
      sheets.push({ name: attributes.name ?? '', isHidden, part: resolve(relation) })
    },
  })
  const names = new Set(sheets.map(({ name }) => name))
  if (!sheets.length || sheets.length > MOST.sheets || names.size < sheets.length) throw new SourceError('sheets')

  const [textPart, formatPart] = [ofType('sharedStrings')[0], ofType('styles')[0]]
  let texts: string[] | undefined
  const textsOnce = () => (texts ??= textPart ? readTexts(archive, resolve(textPart)) : [])

  function readSheet(name: string): Sheet {
    const sheet = sheets.find(each => each.name === name)
    if (!sheet) throw new SourceError('sheet')
    const formats = formatPart ? readFormats(archive, resolve(formatPart)).map(readFormat) : []
    return readCells(archive, sheet.part, { texts: textsOnce(), formats, firstDay, most })
  }
  return { sheets: sheets.map(({ name, isHidden }) => ({ name, isHidden })), readSheet }
}

interface Around {
  texts: readonly string[]
  formats: readonly Format[]
  firstDay: string
  most: { rows: number; columns: number }
}

function readCells(archive: Archive, part: string, { texts, formats, firstDay, most }: Around): Sheet {
  const rows: SheetRow[] = []
  let hasHiddenColumns = false
  let row: SheetRow | undefined
  let line = 0
  let column = -1
  let type = 'n'
  let style = 0
  let hasFormula = false
  let hasValue = false
  let isValue = false
  let value = ''
  /** Where one formula fills many cells. */
  let filled: { from: [column: number, row: number]; to: [column: number, row: number] }[] = []

  function endCell(): [CellKind, string] {
    if (hasFormula && !hasValue) return ['ERROR', ''] // nobody has computed it yet
    if (value.length > MOST.letters) throw new SourceError('cellLength', line)
    if (type === 's') {
      const text = value ? texts[Number(value)] : ''
      if (text === undefined) throw new SourceError('damaged')
      if (text.length > MOST.letters) throw new SourceError('cellLength', line)
      return ['TEXT', text]
    }
    if (type === 'inlineStr' || type === 'str') return ['TEXT', unescapeText(value)]
    if (type === 'n') {
      if (!value) return ['TEXT', '']
      const format = formats[style] ?? general
      const [kind, number] = readNumber(value, format, firstDay)
      return [kind, kind === 'AMOUNT' && format.currency ? `${number} ${format.currency}` : number]
    }
    return [type === 'd' ? 'DATE' : type === 'b' ? 'BOOLEAN' : 'ERROR', value]
  }
  function put(at: number, kind: CellKind, text: string) {
    const { cells, kinds } = row!
    while (cells.length < at) cells.push('')
    cells[at] = text
    if (kind !== 'TEXT') kinds.set(at, kind)
  }
  function endRow() {
    if (filled.length) {
      filled = filled.filter(({ to }) => to[1] >= line)
      for (const { from, to } of filled)
        if (from[1] <= line) for (let at = from[0]; at <= to[0]; at++) row!.formulas.add(at)
    }
    const { cells, kinds } = row!
    if (!kinds.size && !cells.some(cell => cell.trim())) return
    if (rows.length > most.rows) throw new SourceError('rowCount', most.rows)
    rows.push(row!)
  }

  readXml(archive, part, 'worksheet', namespaces.main, {
    open(name, attributes) {
      if (name === 'c') {
        const place = attributes.r
        const at = place ? readPlace(place) : ([column + 1, line] as const)
        if (at[1] !== line || at[0] <= column) throw new SourceError('rowOrder')
        if (at[0] >= most.columns) throw new SourceError('columnCount', most.columns)
        ;[column] = at
        type = attributes.t ?? 'n'
        style = Number(attributes.s ?? 0)
        hasFormula = false
        hasValue = false
        value = ''
      } else if (name === 'v' || name === 't') isValue = hasValue = true
      else if (name === 'row') {
        const next = Number(attributes.r ?? line + 1)
        if (!(next > line) || next > HIGHEST_ROW) throw new SourceError('rowOrder')
        line = next
        column = -1
        row = {
          line,
          cells: [],
          kinds: new Map(),
          formulas: new Set(),
          isHidden: /^(1|true)$/.test(attributes.hidden ?? ''),
        }
      } else if (name === 'f') {
        hasFormula = true
        const [from, to = from] = (attributes.ref ?? '').split(':')
        if (from) {
          const area = { from: readPlace(from), to: readPlace(to!) }
          if (area.to[0] >= most.columns) throw new SourceError('columnCount', most.columns)
          if (area.to[1] > line || area.to[0] > column) filled.push(area)
        }
      } else if (name === 'col') hasHiddenColumns ||= /^(1|true)$/.test(attributes.hidden ?? '')
    },
    close(name) {
      if (name === 'v' || name === 't') isValue = false
      else if (name === 'c') {
        const [kind, text] = endCell()
        if (hasFormula) row!.formulas.add(column)
        // Somebody has pressed the space bar beside the table.
        if (text.trim() || kind !== 'TEXT') put(column, kind, text)
      } else if (name === 'row') endRow()
    },
    text(found) {
      if (isValue) value += found
    },
  })
  return { rows, hasHiddenColumns }
}
