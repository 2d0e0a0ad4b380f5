import type { Kind, Records } from '#common/core/records.ts'
import type { Language } from '#common/core/text/language.ts'

/** What a workspace lays down once, and records of the CRM refer to, such as a pipeline. */
export interface Definition {
  name: string
  /** A short code that no other one has. */
  key: string
  archived: boolean
}

/** One whose content changes only when somebody publishes that. It lies in versions: in records of the kind `…Version`. */
export interface VersionedDefinition extends Definition {
  /** The number of the newest that is published. Before the first, that is 0. */
  version: number
  /** Since when there is a draft that nobody has published. */
  drafted_at: string | null
}

/** What a definition says at one time. Once published it never changes. */
export type VersionOf<Content> = Content & {
  definition_id: string
  /** 0 is the draft. */
  version: number
}

/** What people read who may have another name for it in Persian. */
export const definitionLabel = ({ name, current }: { name: string; current?: object | null }, language: Language) =>
  (language === 'fa' && (current as { labelFa?: string } | null | undefined)?.labelFa) || name

export type DefinitionKind = {
  [K in Kind]: Records[K] extends Definition ? K : never
}[Kind]

/** What people lay down, beside what all definitions have. */
export type ContentOf<K extends DefinitionKind> = `${K}Version` extends infer Version extends Kind
  ? Omit<Records[Version], keyof VersionOf<unknown>>
  : Omit<Records[K], keyof Definition>

/** What somebody saves of a definition. */
export interface Configured {
  /** The one that is changed, and as it was when somebody opened it. */
  id?: string
  revision?: string
  name: string
  /** Without one it is made of the name. */
  key?: string
  archived?: boolean
  /** Of one with versions: what it says counts from now on. Otherwise it stays a draft. */
  publish?: boolean
}

/** What a function takes that saves definitions of this kind. What is left out stays as it is. */
export type SavedDefinition<K extends DefinitionKind> = Configured & Partial<ContentOf<K>>
