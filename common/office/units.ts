import { freeName } from '#common/core/text/freeName.ts'
import type { Language } from '#common/core/text/language.ts'
import { toSlug } from '#common/core/text/toSlug.ts'
import { foldLetters } from '#common/core/words.ts'
import type { LocalizedNames, OrganizationUnitRecord, Procedure, Publication } from '#common/office/records.ts'

/** A unit in the working chart has a revision; in the published one it has none. */
export type OrganizationUnit = OrganizationUnitRecord & { id: string; record_revision?: string }
export type UnitDraft = OrganizationUnitRecord & { id?: string }

/** What somebody sees of the organization, and may do there. */
export interface OrganizationState {
  capabilities: {
    /** Edits the chart. */
    edit: boolean
    /** Edits the numbering series. */
    numbering: boolean
    /** Appoints the head of Systems and Procedures. */
    appoint: boolean
  }
  config: { enabled: boolean; revision: number; procedure: Procedure }
  head: { email: string }
  units: OrganizationUnit[]
  publication: Publication | null
}

export const newUnit: OrganizationUnitRecord = {
  name: '',
  code: '',
  parentId: '',
  headEmail: '',
  teamIds: [],
  description: '',
}

type Named = Pick<OrganizationUnitRecord, 'name' | 'nameFa' | 'localizedNames'> & { id?: string }

export function unitLocalizedNames(unit: Named, language: Language = 'en'): LocalizedNames {
  if (unit.localizedNames) return unit.localizedNames
  const primary = unit.id ? 'en' : language
  return { primary, translations: unit.nameFa && primary !== 'fa' ? { fa: unit.nameFa } : {} }
}

export const unitDisplayName = (unit: Named, language: Language) =>
  unitLocalizedNames(unit).translations[language] || unit.name

/** How the letters of Persian sound in a code. */
const letters = new Map(
  `آ a ا a ب b پ p ت t ث s ج j چ ch ح h خ kh د d ذ z ر r ز z ژ zh س s ش sh ص s ض z ط t ظ z ع a غ gh ف f ق gh
  ک k ك k گ g ل l م m ن n و v ه h ی y ي y ı i`
    .match(/(?<!\S)\S+ \S+/g)!
    .map(pair => pair.split(' ') as [string, string]),
)

/** A code for a new unit, made of its name, which no other unit has. */
export function suggestUnitCode(name: string, units: readonly Pick<OrganizationUnitRecord, 'code'>[]) {
  if (!name.trim()) return ''
  const latin = name
    .normalize('NFKD')
    .toLowerCase()
    .replace(/./gu, letter => letters.get(letter) ?? letter)
    .replace(/\p{M}/gu, '')
  const plain = toSlug(latin).toUpperCase()
  const base = (/^[A-Z]/.test(plain) ? plain : `DEPT-${plain}`).slice(0, 28).replace(/(?<!-)-+$/, '')
  return freeName(
    base,
    units.map(({ code }) => code),
    32,
  )
}

export interface UnitNode<Unit> {
  unit: Unit
  children: UnitNode<Unit>[]
}

/**
 * The chart: what stands at the top, each with what lies below. With a search only what fits it, and what leads there. Whose
 * parent is not among them stands at the top.
 */
export function unitTree<Unit extends OrganizationUnit>(units: readonly Unit[], search = ''): UnitNode<Unit>[] {
  const shown = units.filter(({ archived }) => !archived)
  const ids = new Set(shown.map(({ id }) => id))
  const childrenOf = new Map<string, Unit[]>()
  for (const unit of shown) {
    const parent = ids.has(unit.parentId) ? unit.parentId : ''
    childrenOf.set(parent, [...(childrenOf.get(parent) ?? []), unit])
  }
  const wanted = foldLetters(search.trim())
  const textOf = (unit: Unit) =>
    [unit.name, ...Object.values(unitLocalizedNames(unit).translations), unit.code].join(' ')
  const below = (parent: string): UnitNode<Unit>[] =>
    (childrenOf.get(parent) ?? []).flatMap(unit => {
      const children = below(unit.id)
      return children.length || foldLetters(textOf(unit)).includes(wanted) ? [{ unit, children }] : []
    })
  return below('')
}

/** A unit and all that lies below it. */
export function unitsWithin(id: string, units: readonly Pick<OrganizationUnit, 'id' | 'parentId'>[]): Set<string> {
  const inside = new Set([id])
  for (const within of inside) for (const unit of units) if (unit.parentId === within) inside.add(unit.id)
  return inside
}
