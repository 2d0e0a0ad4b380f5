/*
 * Turns a pack of records into the text of an encrypted file and back, and checks its shape and
 * lifetime in both directions. Account and workspace are sealed together with the pack and
 * compared on opening, so a correct passphrase alone is not enough. Every refusal raised here
 * carries the same message. The caller passes in the current time.
 */
import { isPassphrase, openSealedFile, sealFile } from '#client/crm/foundation/shared/sealedFile.ts'
import { isRecord } from '#common/core/isRecord.ts'
import {
  MOST_OFFLINE_RECORDS,
  OFFLINE_EDIT_LENGTHS,
  OFFLINE_PACK_FORMAT,
  type OfflineEdit,
  type OfflineRecordItem,
  type OfflineRecordPack,
} from '#common/crm/foundation/offline/offlinePack.ts'
import { CRM_RECORD_KINDS } from '#common/crm/records/records.ts'

/** Four hours, and half a minute for clocks that differ. */
const LONGEST_LIFE_MS = 4 * 3_600_000 + 30_000
/**
 * `openFile` compares this with the size in bytes before reading, and `openOfflinePack` with the
 * length of the text.
 */
export const LARGEST_PACK_FILE = 2 * 1024 * 1024

/** Whatever is wrong: nobody is to learn which guess came close. */
const invalid = () => new Error('Invalid, foreign or expired offline pack')

const isText = (value: unknown, most: number) => typeof value === 'string' && value.length <= most
/**
 * Refuses unknown fields but does not notice absent ones; the checks beside it do that where a
 * field is required.
 */
const hasOnly = (value: object, fields: readonly string[]) => Object.keys(value).every(field => fields.includes(field))

const isEdit = (edit: unknown): edit is OfflineEdit =>
  isRecord(edit) &&
  hasOnly(edit, ['operation', 'body']) &&
  (edit.operation === 'RENAME' || edit.operation === 'NOTE') &&
  isText(edit.body, OFFLINE_EDIT_LENGTHS[edit.operation])

const itemFields = ['id', 'revision', 'kind', 'title', 'customerName', 'canEdit', 'edit']
/**
 * `edit` may be there and undefined, as `save` leaves it for a record without changes.
 */
const isItem = (item: unknown): item is OfflineRecordItem =>
  isRecord(item) &&
  hasOnly(item, itemFields) &&
  isText(item.id, 64) &&
  Number.isSafeInteger(item.revision) &&
  Number(item.revision) >= 1 &&
  CRM_RECORD_KINDS.some(kind => kind === item.kind) &&
  isText(item.title, 200) &&
  isText(item.customerName, 500) &&
  typeof item.canEdit === 'boolean' &&
  (!item.edit || isEdit(item.edit))

/** The pack with nothing but what belongs to it. */
export function validateOfflinePack(pack: unknown, now: number): OfflineRecordPack {
  if (!isRecord(pack)) throw invalid()
  const { format, packId, expiresAt, items } = pack
  // The order matters: `items` must be known to be an array of valid items before its ids are
  // read. Expiry is strict, so a pack is invalid at the very millisecond it ends. The last check
  // finds duplicates: two items with one id make a set of size 1 against a length of 2.
  const isValid =
    format === OFFLINE_PACK_FORMAT &&
    typeof packId === 'string' &&
    packId !== '' &&
    Number.isSafeInteger(expiresAt) &&
    Number(expiresAt) > now &&
    Number(expiresAt) <= now + LONGEST_LIFE_MS &&
    Array.isArray(items) &&
    items.length <= MOST_OFFLINE_RECORDS &&
    items.every(isItem) &&
    new Set(items.map(({ id }) => id)).size === items.length
  if (!isValid) throw invalid()
  // Unknown fields of the pack itself are dropped here, whereas an unknown field in an item has
  // already led to refusal. The items are shallow copies, so an `edit` is still the same object.
  return { format, packId, expiresAt: Number(expiresAt), items: items.map(item => ({ ...item })) }
}

/** The text of a file that only this person can open, in this workspace and until the pack expires. */
export async function sealOfflinePack(
  pack: OfflineRecordPack,
  passphrase: string,
  accountId: string,
  workspaceId: string,
  now: number,
) {
  if (!isPassphrase(passphrase)) throw invalid()
  // Validating before sealing keeps an expired or malformed pack from becoming a file that could
  // never be opened.
  const content = { accountId, workspaceId, pack: validateOfflinePack(pack, now) }
  return sealFile(OFFLINE_PACK_FORMAT, content, passphrase)
}

export async function openOfflinePack(
  text: string,
  passphrase: string,
  accountId: string,
  workspaceId: string,
  now: number,
) {
  // These cheap checks come first, so an oversized text or an unfit passphrase never reaches
  // decryption.
  if (text.length > LARGEST_PACK_FILE || !isPassphrase(passphrase)) throw invalid()
  // Any failure to decrypt becomes undefined, which the next check refuses with the common error.
  const content = await openSealedFile(OFFLINE_PACK_FORMAT, text, passphrase).catch(() => undefined)
  if (!isRecord(content) || content.accountId !== accountId || content.workspaceId !== workspaceId) throw invalid()
  return validateOfflinePack(content.pack, now)
}
