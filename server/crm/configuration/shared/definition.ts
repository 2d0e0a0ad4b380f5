import { z } from 'zod'
import { isSame } from '#common/core/isSame.ts'
import type { Draft, Kind, Patch, RecordOf, Records, Stored } from '#common/core/records.ts'
import type {
  Configured,
  ContentOf,
  DefinitionKind,
  VersionedDefinition,
  VersionOf,
} from '#common/crm/configuration/definitions.ts'
import { freeKey } from '#common/crm/configuration/freeKey.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import { notFound } from '#server/core/errors.ts'
import type { Changing, Registry } from '#server/core/feature.ts'
import { id, name, revision } from '#server/core/inputs.ts'
import type { InWorkspace, RecordRules, Shape } from '#server/core/records/rules.ts'
import { keyInUse, tooMany } from '#server/crm/configuration/errors.ts'
import { configuresCrm } from '#server/crm/configuration/shared/configuresCrm.ts'

export const definitionKey = z
  .string()
  .trim()
  .toLowerCase()
  .regex(/^[a-z\d][a-z\d_-]{0,59}$/, 'A code has Latin letters, digits and hyphens.')
  .meta({ examples: ['sales'] })
const common = { name, key: definitionKey, archived: z.boolean() }

type Beside<K extends DefinitionKind> = Omit<Records[K], keyof VersionedDefinition | 'current'>
type Rules<K extends DefinitionKind> = Partial<Omit<InWorkspace<K>, 'fields'>>

interface DefinitionRules<K extends DefinitionKind, Typed> extends Rules<K> {
  /** What it says, beside what all definitions have. */
  fields: Shape<ContentOf<K>>
  /** What people send, if that is not just what is stored. */
  input?: Shape<Typed>
  /**
   * Refuses what does not fit, and answers what is stored of it, if that is not just what people have sent. `own` is the one that is
   * changed, as it was.
   */
  check?: (
    typed: Configured & Typed,
    c: Changing,
    own?: RecordOf<K>,
  ) => void | Partial<ContentOf<K>> | Promise<void | Partial<ContentOf<K>>>
  /** Others know one by its code, which stays as it was made. */
  hasFixedKey?: boolean
  /** What one with versions says itself, whichever of them holds: `save` takes it apart from the rest. */
  beside?: Shape<Beside<K>>
  /** So many a workspace can have, archived ones included. */
  most?: number
  /** It has a draft, and published versions, which never change. */
  versions?: `${K}Version` extends Kind ? true : never
  /** The definition itself says as `current` what was published last: for those who go by many of them at once. */
  hasCurrent?: RecordOf<K> extends { current: unknown } ? true : never
}

/**
 * Registers a kind that a workspace defines for its CRM, with a code that is there once, an archive and a limit. All who use the CRM
 * read it. What is saved of it goes through one function:
 *
 *     const priceBooks = definition(f, 'CrmPriceBook', { fields: { currency }, versions: true })
 *     f.function('savePriceBook', priceBooks.saving, priceBooks.save)
 *
 * Any other rule of `f.record` can stand there too.
 */
export function definition<K extends DefinitionKind, Typed extends object = Partial<ContentOf<K>>>(
  f: Pick<Registry<never>, 'record'>,
  kind: K,
  { fields, input, check, beside, hasFixedKey, most = 200, versions, hasCurrent, ...others }: DefinitionRules<K, Typed>,
) {
  const versionKind = `${kind}Version` as Kind
  const permissions = { read: 'crm.access' }
  f.record<K>(kind, {
    parent: 'Workspace',
    read: 'VIEW',
    write: 'SYSTEM',
    permissions,
    ...others,
    fields: {
      ...common,
      ...(versions ? { version: z.int(), drafted_at: z.iso.datetime().nullable() } : fields),
      ...(hasCurrent && { current: z.object(fields).nullable() }),
      ...beside,
    },
  } as unknown as RecordRules<K>)
  if (versions)
    f.record(versionKind, {
      parent: { [kind]: 'definition_id' },
      read: 'VIEW',
      write: 'SYSTEM',
      permissions,
      isReadWithParent: true,
      fields: { ...fields, definition_id: id, version: z.int() },
    } as unknown as RecordRules<Kind>)

  const pickContent = (from: object = {}) =>
    Object.fromEntries(
      Object.entries(from).filter(([field, value]) => Object.hasOwn(fields, field) && value !== undefined),
    )
  const listVersions = async (c: Changing, definition_id: string, version: number[]) =>
    (await c.asSystem.list(versionKind, { query: { definition_id, version } as object })) as (Stored &
      VersionOf<object>)[]

  /** With `keepsDraft`, only what is typed is published, and what somebody else prepares stays a draft. */
  async function save(
    typed: Configured & Typed,
    c: Changing,
    itself: Partial<Beside<K>> = {},
    { keepsDraft = false } = {},
  ): Promise<RecordOf<K>> {
    const { name, archived, publish, revision } = typed
    // Two could take the same code at once.
    await waitForTurn(c.queries, `${kind} of ${c.caller.workspace}`)
    const all = await c.asSystem.list<DefinitionKind>(kind, { limit: most })
    const own = all.find(each => each.id === typed.id) as RecordOf<K> | undefined
    if (typed.id && !own) throw notFound()
    if (!own && all.length === most) throw tooMany(most)
    const taken = all.flatMap(other => (other.id === own?.id ? [] : other.key))
    const wanted = hasFixedKey && own ? own.key : typed.key
    if (wanted && taken.includes(wanted)) throw keyInUse(wanted)
    const key = wanted || own?.key || freeKey(name, taken, kind.replace('Crm', '').toLowerCase())

    const { version: newest = 0 } = (own ?? {}) as Partial<VersionedDefinition>
    const known = own && versions ? await listVersions(c, own.id, [0, newest]) : []
    const prepared = known.find(({ version }) => !version)
    const published = known.find(({ version }) => version)
    const draft = keepsDraft && published ? undefined : prepared
    const standing = pickContent(draft ?? published)
    const content = (await check?.({ ...standing, ...typed }, c, own)) ?? pickContent(typed)
    const head = { ...itself, name, key, archived: archived ?? own?.archived ?? false }
    const write = (patch: object) =>
      own ? c.asSystem.update(kind, own.id, patch as Patch<K>, revision) : c.asSystem.create(kind, patch as Draft<K>)
    if (!versions) return write({ ...head, ...content })

    const next = { ...standing, ...content }
    // Whoever only gives it another name makes no version.
    const isOpen = !own || !!draft || !isSame(next, standing)
    const version = newest + Number(isOpen && !!publish)
    const saved = await write({
      ...head,
      version,
      ...(draft === prepared && { drafted_at: isOpen && !publish ? new Date().toISOString() : null }),
      ...(hasCurrent && (publish ? { current: next } : !own && { current: null })),
    })
    const now = { ...next, version: publish ? version : 0 }
    if (draft) await c.asSystem.update(versionKind, draft.id, now)
    else if (isOpen) await c.asSystem.create(versionKind, { ...now, definition_id: saved.id } as Draft<Kind>)
    if (prepared && !draft) await c.asSystem.update(versionKind, prepared.id, pickContent(typed))
    return saved
  }
  return {
    save,
    /** For `f.function`, which can ask for something else. */
    saving: {
      input: {
        id: id.optional(),
        revision,
        name: name,
        key: definitionKey.optional(),
        archived: z.boolean().optional(),
        ...(versions && { publish: z.boolean().optional() }),
        ...(input ?? z.object(fields).partial().shape),
      } as Shape<Configured & Typed>,
      access: configuresCrm,
      once: 'CRM_CONFIGURATION',
    } as const,
  }
}
