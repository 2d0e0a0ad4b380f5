import { expect, test } from 'vitest'
import { findSmallFields } from '#tests/findSmallFields.ts'
import { ask, visit } from '#tests/journey.ts'
import { senses } from '#tests/senses.ts'

/** The call screen of a phone, as its shell offers it to the page. */
function openPhone() {
  type Snapshot = { phase: string; audioActive: boolean } & Record<string, unknown>
  let tell: (snapshot: Snapshot) => void = () => {}
  let now: Snapshot = { phase: 'idle', audioActive: false }
  const show = (next: Snapshot) => tell((now = next))
  const phone = {
    phase: () => now.phase,
    answer: () => show({ ...now, phase: 'connected', audioActive: true }),
  }
  const plugin = {
    on: async (name: string, listener: typeof tell) => {
      if (name === 'changed') tell = listener
      return async () => {}
    },
    setEnabled: async () => {},
    registration: async () => ({ configured: false }),
    snapshot: async () => now,
    incoming: async (call: object) => show({ phase: 'ringing', direction: 'incoming', audioActive: false, ...call }),
    end: async () => show({ phase: 'idle', audioActive: false }),
    setMuted: async ({ muted }: { muted: boolean }) => show({ ...now, muted }),
    ensureMediaPermission: async () => ({ granted: true }),
  }
  Object.assign(window, { phone, riridaShell: { platform: 'android', plugins: { RiridaCalls: plugin } } })
}
declare const phone: { phase: () => string; answer: () => void }

test('on a phone its own call screen rings, answers, and goes when the call is over', async () => {
  const bea = await visit('about:blank', { person: 'bea', width: 390 })
  await bea.addInitScript(openPhone)
  await bea.goto('/Home')
  const ada = await visit('about:blank', { person: 'ada' })
  const { channel } = (await ask(ada, 'ada', '/functions/createDM', { userId: 'bea@example.com' })).data
  await ada.goto(`/Chat?channel=${channel.id}`)
  await ada.getByRole('button', { name: 'Voice call' }).click()
  await expect.poll(() => bea.evaluate(() => phone.phase())).toBe('ringing')
  expect(await bea.getByRole('alertdialog').count()).toBe(0)
  await bea.evaluate(() => phone.answer())
  await expect.poll(async () => (await senses(ada)).isHeard).toBe(true)
  await ada.getByRole('button', { name: 'Hang up' }).click()
  await expect.poll(() => bea.evaluate(() => phone.phase())).toBe('idle')
})

test('a phone that is held sideways does not enlarge the page when somebody begins to write', async () => {
  const ada = await visit('/Members', { person: 'ada' })
  const device = await ada.context().newCDPSession(ada)
  await device.send('Emulation.setTouchEmulationEnabled', { enabled: true })
  await ada.setViewportSize({ width: 844, height: 390 })
  expect(await ada.evaluate(() => matchMedia('(pointer: coarse)').matches)).toBe(true)
  await ada.getByRole('button', { name: 'Invite people' }).click()
  await ada.getByLabel('Email addresses').waitFor()
  expect(await findSmallFields(ada)).toEqual([])
  const { channel } = (await ask(ada, 'ada', '/functions/createDM', { userId: 'bea@example.com' })).data
  await ada.goto(`/Chat?channel=${channel.id}`)
  await ada.getByRole('textbox', { name: /Message/ }).waitFor()
  expect(await findSmallFields(ada)).toEqual([])
})
