import type { InputOf } from '#common/core/functions.ts'
import type * as functions from '#common/crm/lifecycle/functions.ts'
import type { JournalBundle, JournalCheckpoint, JournalState, RestoreReview } from '#common/crm/lifecycle/functions.ts'
import type { JournalEntry } from '#common/crm/lifecycle/records.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { hashOfReview } from '#server/core/hashOfReview.ts'
import type { Settings } from '#server/core/settings.ts'
import { type Anchor, noteAnchor, readAnchor } from '#server/crm/lifecycle/anchors.ts'
import { eraseProfiles } from '#server/crm/lifecycle/eraseProfiles.ts'
import {
  anchorOlder,
  earlierPageMissing,
  erasureChanged,
  journalBehind,
  noAnchor,
  notOurJournal,
} from '#server/crm/lifecycle/errors.ts'

/** So many entries one file holds: each is erased anew when it is reapplied. */
export const ENTRIES_A_PAGE = 100

type Signing = Pick<Reading, 'caller' | 'signer'>
type Said = Omit<JournalEntry, 'hash'>

const start: Anchor = { sequence: 0, hash: '' }

/** The hash of an entry follows from all entries before, and only this server can make it. */
async function openHashes({ caller: { workspace }, signer }: Signing) {
  const sign = await signer('erasures')
  return {
    hashOf: ({ sequence, customer_ids, erased_at, previousHash }: Said) =>
      sign(JSON.stringify([workspace, sequence, customer_ids, erased_at, previousHash])),
    signatureOf: ({ sequence, headHash }: Pick<JournalCheckpoint, 'sequence' | 'headHash'>) =>
      sign(JSON.stringify(['checkpoint', workspace, sequence, headHash])),
  }
}

const findEntry = async (sequence: number, { asSystem }: Pick<Reading, 'asSystem'>): Promise<Anchor | undefined> =>
  sequence ? (await asSystem.list('CrmErasure', { query: { sequence }, limit: 1 }))[0] : start

const findHead = async ({ asSystem }: Pick<Reading, 'asSystem'>): Promise<Anchor> =>
  (await asSystem.list('CrmErasure', { sort: '-sequence', limit: 1 }))[0] ?? start

/** Whether the database lacks erasures that the retained head tells of: it was restored. */
const isBehind = async (anchor: Anchor | null | undefined, c: Pick<Reading, 'asSystem'>) =>
  !!anchor && (await findEntry(anchor.sequence, c))?.hash !== anchor.hash

export const readJournalState = async (settings: Settings, c: Reading): Promise<JournalState> => {
  const anchor = await readAnchor(settings, c.caller.workspace)
  return { isAnchored: anchor !== undefined, isBehind: await isBehind(anchor, c) }
}

/** Two who erase at once would write the same entry. */
export const takeTurn = (c: Changing) => waitForTurn(c.queries, `erasures of ${c.caller.workspace}`)

/** Enters in the journal who was erased. */
export async function enter(customer_ids: string[], settings: Settings, c: Changing) {
  // Its next entry would take the place of one that is missing.
  if (await isBehind(await readAnchor(settings, c.caller.workspace), c)) throw journalBehind()
  const { sequence, hash: previousHash } = await findHead(c)
  const said = { sequence: sequence + 1, customer_ids, erased_at: new Date().toISOString(), previousHash }
  const { hashOf } = await openHashes(c)
  await c.asSystem.create('CrmErasure', { ...said, hash: hashOf(said) })
  await c.start(noteAnchor, {})
}

export async function exportErasureJournal(
  { after = 0, headHash }: InputOf<typeof functions.exportErasureJournal>,
  c: Reading,
): Promise<JournalBundle & { nextAfter?: number }> {
  // Whoever has begun goes on with the journal as it was then.
  const [begun] = headHash ? await c.asSystem.list('CrmErasure', { query: { hash: headHash }, limit: 1 }) : []
  const head = begun ?? (await findHead(c))
  const found = await c.asSystem.list('CrmErasure', {
    where: [{ field: 'sequence', texts: [String(after + 1), String(head.sequence)], isRange: true }],
    sort: 'sequence',
    limit: ENTRIES_A_PAGE,
  })
  const entries = found.map(({ sequence, customer_ids, erased_at, previousHash, hash }) => ({
    sequence,
    customer_ids,
    erased_at,
    previousHash,
    hash,
  }))
  const until = { sequence: head.sequence, headHash: head.hash }
  const signature = (await openHashes(c)).signatureOf(until)
  const last = entries.at(-1)?.sequence ?? head.sequence
  return {
    checkpoint: { workspace_id: c.caller.workspace, ...until, signature },
    entries,
    ...(last < head.sequence && { nextAfter: last }),
  }
}

/** Refuses what this server has not written for this workspace, and what does not follow on what the database has. */
export async function reviewRestore(
  { checkpoint, entries }: JournalBundle,
  settings: Settings,
  c: Reading,
): Promise<RestoreReview> {
  const { hashOf, signatureOf } = await openHashes(c)
  const isOurs =
    checkpoint.workspace_id === c.caller.workspace &&
    checkpoint.signature === signatureOf(checkpoint) &&
    entries.every(
      (entry, at) =>
        entry.hash === hashOf(entry) && (!at || entry.previousHash === entries[at - 1]!.hash) && entry.sequence > 0,
    )
  if (!isOurs) throw notOurJournal()
  const anchor = await readAnchor(settings, c.caller.workspace)
  if (!anchor) throw noAnchor()
  const last = entries.at(-1) ?? (await findHead(c))
  if (Math.max(last.sequence, checkpoint.sequence) > anchor.sequence) throw anchorOlder()
  const [first] = entries
  if (first && (await findEntry(first.sequence - 1, c))?.hash !== first.previousHash) throw earlierPageMissing()
  return {
    throughSequence: last.sequence,
    complete: last.hash === anchor.hash,
    reviewHash: hashOfReview([checkpoint, last, anchor]),
  }
}

export async function reapplyErasures(
  { bundle, reviewHash }: InputOf<typeof functions.reapplyErasures>,
  settings: Settings,
  c: Changing,
) {
  await takeTurn(c)
  const review = await reviewRestore(bundle, settings, c)
  if (review.reviewHash !== reviewHash) throw erasureChanged()
  const { sequence: known } = await findHead(c)
  for (const entry of bundle.entries) {
    await eraseProfiles(entry.customer_ids, c)
    if (entry.sequence > known) await c.asSystem.create('CrmErasure', entry)
  }
  return { throughSequence: review.throughSequence }
}
