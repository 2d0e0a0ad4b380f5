import { shellPlugin } from '#client/core/native/shell.ts'
import { navigateToAppLink } from '#client/core/navigation/deepLinks.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { userDisplayName } from '#common/core/text/displayName.ts'
import { foldLetters } from '#common/core/words.ts'

// "Call Sara with Ririda", said to the phone's assistant.

/** After that nobody remembers having asked. */
const LIFETIME_MS = 60_000
const CLOCKS_DIFFER_MS = 5_000
const LONGEST_NAME = 160

interface VoiceCallIntent {
  id: string
  name: string
  via: string
  expiresAt: number
}

interface Member {
  email?: string | null
}

let intent: VoiceCallIntent | undefined

/** Keeps whom the person wants to call. Answers its id, or an empty text for what is too old or makes no sense. */
export async function recordVoiceCallIntent(
  { name, via, createdAt }: { name: string; via: string; createdAt: number },
  now = Date.now(),
) {
  const expiresAt = createdAt + LIFETIME_MS
  const isTimely = Number.isFinite(createdAt) && createdAt <= now + CLOCKS_DIFFER_MS && now < expiresAt
  if (!isTimely || (via !== 'siri' && via !== 'android')) return ''
  const cleaned = name.replace(/(?!\u200C)[\p{Cc}\p{Cf}]/gu, '').trim()
  const bytes = crypto.getRandomValues(new Uint8Array(16))
  const id = Array.from(bytes, byte => byte.toString(16).padStart(2, '0')).join('')
  intent = { id, name: cleaned.slice(0, LONGEST_NAME), via, expiresAt }
  return id
}

/** Whom the person wants to call, told once. */
export function takeVoiceCallIntent(now = Date.now()) {
  const taken = intent
  intent = undefined
  return taken && now < taken.expiresAt ? taken : undefined
}

const spoken = (text: string) => foldLetters(text).trim().replace(/\s+/g, ' ')

/** Whom somebody means by a name: `exact` if there is no doubt. */
export function matchCallTarget<Person extends Member>(members: readonly Person[], name: string, ownEmail: string) {
  const emailOf = ({ email }: Person) => (email ?? '').trim().toLowerCase()
  const others = members.filter(member => emailOf(member) && emailOf(member) !== ownEmail.trim().toLowerCase())
  const candidates = [...new Map(others.map(member => [emailOf(member), member])).values()]
  const said = spoken(name)
  if (!said) return { matches: [], candidates, exact: false }
  const nameOf = (member: Person) => spoken(userDisplayName(member))
  const same = candidates.filter(
    member => nameOf(member) === said || (name.includes('@') && emailOf(member) === name.trim().toLowerCase()),
  )
  const longer = candidates.filter(member => nameOf(member).startsWith(`${said} `))
  if (!said.includes(' ') && longer.length) return { matches: [...same, ...longer], candidates, exact: false }
  return { matches: same.length ? same : longer, candidates, exact: same.length === 1 }
}

let runs = 0

/** Teaches Siri the names of colleagues, where the person lets her make calls. */
export async function syncSiriCallingNames(
  workspaceId: string,
  ownEmail: string,
  loadMembers: () => Promise<readonly Member[]>,
) {
  const run = ++runs
  const isCurrent = () => run === runs && getActiveWorkspaceId() === workspaceId
  const calls = shellPlugin('RiridaCalls')
  if (!calls?.siriPermission || !workspaceId || !ownEmail) return
  try {
    if ((await calls.siriPermission()).siri !== 'granted' || !isCurrent()) return
    const { candidates } = matchCallTarget(await loadMembers(), '', ownEmail)
    if (isCurrent())
      await calls.setSiriCallingNames({ names: candidates.map(member => userDisplayName(member)).filter(Boolean) })
  } catch {
    // She finds them by their addresses then.
  }
}

/** Whoever asks the phone's assistant to call somebody comes to the conversations, where calls begin. */
export async function installNativeVoiceCallNavigation() {
  await shellPlugin('RiridaCalls')?.on('asked', async asked => {
    if (await recordVoiceCallIntent(asked)) navigateToAppLink('/Chat')
  })
}
