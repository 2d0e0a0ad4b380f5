import type { Page, Route } from 'playwright-core'
import { expect, test } from 'vitest'
import { ask, visit } from '#tests/journey.ts'
import { taskEdit } from '#tests/taskEdit.ts'

const write = async (page: Page, text: string, entry = /Message |پیام به /) => {
  await page.getByRole('textbox', { name: entry }).fill(text)
  await page.keyboard.press('Enter')
}
const conversation = (page: Page, name: string | RegExp) => page.getByRole('link', { name }).first()

test('two people write to each other, in Persian too, and neither has to reload', async () => {
  const ada = await visit('/Chat', { person: 'ada' })
  await ada.getByRole('button', { name: 'Start new direct message' }).click()
  await ada.getByRole('option', { name: /Bea/ }).click()
  await write(ada, 'Do you have a minute?')

  const bea = await visit('/Chat', { person: 'bea', language: 'fa' })
  await conversation(bea, /Ada/).click()
  await bea.getByText('Do you have a minute?').waitFor()
  await write(bea, 'بله، حتماً')
  const answer = ada.getByText('بله، حتماً')
  await answer.waitFor()
  expect(await answer.getAttribute('dir')).toBe('rtl')

  // A thread beside the conversation.
  await answer.hover()
  await ada.getByRole('button', { name: 'Reply in thread' }).last().click()
  await write(ada, 'Then at ten', /Write a reply/)
  await bea.getByRole('button', { name: '۱ پاسخ' }).click()
  await bea.getByText('Then at ten').waitFor()
})

test('somebody who is written to sees how much is new, until it is read in any of their tabs', async () => {
  const ada = await visit('/Chat', { person: 'ada' })
  const { data } = await ask(ada, 'gil', '/functions/createDM', { userId: 'ada@example.com' })
  const channelId = data.channel.id
  let sent = 0
  const say = (bodyRich: string) =>
    ask(ada, 'gil', '/functions/sendChatMessage', { channelId, bodyRich, client_request_id: `gil-${++sent}` })
  await say('Hello')
  await say('Anybody here?')
  const other = await visit('/Spaces', { person: 'ada' })
  const news = (page: Page) => page.getByRole('img', { name: '2 notifications for Gil' })
  await news(ada).waitFor()
  await news(other).waitFor()
  // A closed section says it for those in it, and a phone what was written last.
  await other.getByRole('button', { name: /^Direct messages/ }).click()
  await other.getByRole('img', { name: '2 notifications for Direct messages' }).waitFor()
  await other.getByRole('button', { name: /^Direct messages/ }).click()
  const phone = await visit('/Chat', { person: 'ada', width: 390 })
  await phone.getByRole('link', { name: 'Anybody here?' }).waitFor()

  await conversation(ada, /Gil/).click({ button: 'right' })
  await ada.getByRole('menuitem', { name: 'Mark read' }).click()
  await news(ada).waitFor({ state: 'detached' })
  await news(other).waitFor({ state: 'detached' })
})

test('what is written without a connection shows at once, and arrives once', async () => {
  const bea = await visit('/Chat', { person: 'bea', language: 'en' })
  await bea.getByRole('button', { name: 'Create channel' }).click()
  await bea.getByLabel('Channel name').fill('Boats')
  await bea.getByRole('switch', { name: /Private channel/ }).click()
  await bea.getByRole('button', { name: 'Create', exact: true }).click()
  const isEmpty = bea.getByText('Nothing has been written here yet')
  await isEmpty.waitFor()
  await bea.context().setOffline(true)
  await write(bea, 'First')
  await bea.getByText('Waits for the connection').waitFor()
  expect(await isEmpty.count()).toBe(0)
  await bea.context().setOffline(false)
  const ada = await visit('/Chat', { person: 'ada' })
  await conversation(ada, /Boats/).click()
  await ada.getByText('First').waitFor()

  await bea.context().setOffline(true)
  await write(bea, 'Second')
  await write(bea, 'Third')
  await expect.poll(() => bea.getByText('Waits for the connection').count()).toBe(2)
  await bea.context().setOffline(false)
  await ada.getByText('Third').waitFor()
  await expect.poll(() => bea.getByText('Waits for the connection').count()).toBe(0)

  // Whoever closes the tab meanwhile has sent it all the same, wherever they go on.
  const path = bea.url()
  await bea.context().setOffline(true)
  await write(bea, 'Fourth')
  await write(bea, 'Fifth')
  await expect.poll(() => bea.getByText('Waits for the connection').count()).toBe(2)
  await bea.goto('about:blank')
  await bea.context().setOffline(false)
  await bea.goto('/Spaces')
  await ada.getByText('Fifth').waitFor()
  await bea.goto(path)
  await bea.getByText('Fifth').waitFor()
  for (const page of [ada, bea]) {
    const log = page.getByRole('log', { name: 'Messages' })
    const shown = (await log.innerText()).match(/First|Second|Third|Fourth|Fifth/g)
    expect(shown).toEqual(['First', 'Second', 'Third', 'Fourth', 'Fifth'])
  }
})

test.each(['sendChatMessage', 'createComment'])(
  'what has waited for the connection for hours leaves when its author says so (%s)',
  async name => {
    const ada = await visit('about:blank', { person: 'ada' })
    const { channel } = (await ask(ada, 'ada', '/functions/createDM', { userId: 'bea@example.com' })).data
    const list = await ask(ada, 'ada', '/entities/List', { name: 'Harbour', space_id: 'studio' })
    await ask(ada, 'ada', `/tasks/mast-${list.id}/edits`, taskEdit({ title: 'Mast', list_id: list.id }, 'create'))
    const isChat = name === 'sendChatMessage'
    await ada.goto(isChat ? `/Chat?channel=${channel.id}` : `/TaskPermalink?task_id=mast-${list.id}`)
    const log = ada.getByRole('log', { name: isChat ? 'Messages' : 'Activity' })
    const say = (text: string) => write(ada, text, isChat ? undefined : /Write a comment/)
    await say('Ahoy')
    await log.getByText('Ahoy').waitFor()

    // Only the answer to the first is lost.
    const loseAnswer = async (route: Route) => {
      await route.fetch()
      await ada.context().setOffline(true)
      await route.abort()
    }
    await ada.route(`**/functions/${name}`, loseAnswer, { times: 1 })
    await say('The wind is good')
    await log.getByText('Waits for the connection').waitFor()
    await say('I come in a minute')
    await expect.poll(() => log.getByText('Waits for the connection').count()).toBe(2)
    await ada.clock.setFixedTime(Date.now() + 4 * 3_600_000)
    await ada.context().setOffline(false)
    const held = log.getByRole('alert').filter({ hasText: 'Not sent' })
    await held.waitFor()
    expect([await held.count(), await log.getByText('The wind is good').count()]).toEqual([1, 1])
    await held.getByRole('button', { name: 'Send now' }).click()
    await held.waitFor({ state: 'detached' })
    await ada.reload()
    await log.getByText('I come in a minute').waitFor()
    expect(await log.getByText('The wind is good').count()).toBe(1)
  },
)

test('whoever opens a conversation on a slow device reads also what is written meanwhile', async () => {
  const ada = await visit('about:blank', { person: 'ada' })
  const { channel } = (await ask(ada, 'ada', '/functions/createDM', { userId: 'bea@example.com' })).data
  const say = (bodyRich: string) =>
    ask(ada, 'ada', '/functions/sendChatMessage', { channelId: channel.id, bodyRich, client_request_id: bodyRich })
  const { message } = (await say('Are you on your way?')).data
  // Nothing new would have her page look again.
  await ask(ada, 'bea', '/functions/updateChatReadState', { channelId: channel.id, lastReadMessageId: message.id })

  const bea = await visit('about:blank', { person: 'bea' })
  const hasRead = bea.waitForResponse('**/getChatMessages')
  await bea.route('**/auth/refresh', async route => {
    await hasRead
    await say('Bring the keys')
    await new Promise(resolve => setTimeout(resolve, 2_000)) // until her device knows who she is
    await route.continue()
  })
  await bea.goto(`/Chat?channel=${channel.id}`)
  await bea.getByRole('log', { name: 'Messages' }).getByText('Bring the keys').waitFor()
})

test('a message stands there while its file is on its way, also through a lost connection', async () => {
  const ada = await visit('/Chat', { person: 'ada' })
  const { data } = await ask(ada, 'ada', '/functions/createDM', { userId: 'bea@example.com' })
  const bea = await visit(`/Chat?channel=${data.channel.id}`, { person: 'bea', language: 'en' })
  await ada.goto(`/Chat?channel=${data.channel.id}`)
  const log = ada.getByRole('log', { name: 'Messages' })
  let goOn = () => {}
  const isTime = new Promise<void>(resolve => (goOn = resolve))
  await ada.route('**/api/uploads', async route => {
    await isTime
    await route.continue()
  })
  await ada
    .locator('input[type=file]')
    .setInputFiles({ name: 'plan.txt', mimeType: 'text/plain', buffer: Buffer.from('Sail at noon') })
  await write(ada, 'Here is the plan')
  await log.getByText('Here is the plan').waitFor()
  await log.getByRole('progressbar', { name: 'plan.txt' }).waitFor()
  await write(ada, 'Tell me what you think')
  await bea.getByText('Tell me what you think').last().waitFor()

  await ada.context().setOffline(true)
  goOn()
  await log.getByText('Here is the plan').waitFor()
  await ada.context().setOffline(false)
  await bea.getByText('Here is the plan').last().waitFor()
  await bea.getByRole('button', { name: 'Open plan.txt' }).waitFor()
  await expect.poll(() => log.getByText('Sending…').count()).toBe(0)
  expect(await log.getByText('Here is the plan').count()).toBe(1)
})

test('a long conversation opens where somebody left off, and reads on while they scroll', async () => {
  const ada = await visit('/Chat', { person: 'ada' })
  const input = { workspace_id: 'workspace', type: 'GROUP', name: 'Long', isPrivate: false }
  const { data } = await ask(ada, 'ada', '/functions/createChatChannel', input)
  const channelId = data.channel.id
  const ids: string[] = []
  for (let number = 1; number <= 110; number++) {
    const message = { channelId, bodyRich: `Message ${number}.`, client_request_id: `long-${number}` }
    ids.push((await ask(ada, 'ada', '/functions/sendChatMessage', message)).data.message.id)
  }
  const bea = await visit(`/Chat?channel=${channelId}`, { person: 'bea', language: 'en' })
  await bea.getByText('Message 1.').waitFor()
  await bea.getByText('New', { exact: true }).waitFor()
  await bea.getByRole('button', { name: /^Jump to latest/ }).click()
  await bea.getByText('Message 110.').waitFor()
  const log = bea.getByRole('log', { name: 'Messages' })
  await expect
    .poll(async () => {
      await log.hover()
      await bea.mouse.wheel(0, -2000)
      return bea.getByText('Message 20.').isVisible()
    })
    .toBe(true)

  // A link leads to the very message.
  await bea.goto(`/Chat?channel=${channelId}&message=${ids[54]}`)
  const linked = bea.getByText('Message 55.')
  await linked.waitFor()
  await expect.poll(() => linked.evaluate(element => element.getBoundingClientRect().top)).toBeGreaterThan(50)
  // Whoever goes on from there is not led back to it by a reload.
  await bea.getByRole('button', { name: /^Jump to latest/ }).click()
  await expect.poll(() => bea.url()).not.toContain('message=')
})

test('whoever came for a new message sees also what is written while they read', async () => {
  const ada = await visit('/Chat', { person: 'ada' })
  const { channel } = (await ask(ada, 'ada', '/functions/createDM', { userId: 'bea@example.com' })).data
  const say = (bodyRich: string) =>
    ask(ada, 'ada', '/functions/sendChatMessage', { channelId: channel.id, bodyRich, client_request_id: bodyRich })
  await say('I have some questions.')
  const bea = await visit(`/Chat?channel=${channel.id}`, { person: 'bea', language: 'en' })
  await bea.getByText('New', { exact: true }).waitFor()
  const question = (number: number) => bea.getByRole('log', { name: 'Messages' }).getByText(`Question ${number}.`)
  // One after the other, as people write: after many at once she would still stand before the first.
  for (let number = 1; number <= 20; number++) {
    await say(`Question ${number}.`)
    await question(number).waitFor()
  }
  const last = question(20)
  await expect.poll(() => last.evaluate(element => element.getBoundingClientRect().bottom < innerHeight)).toBe(true)
})

test('whoever comes back by the link of a message sees it, however much was written meanwhile', async () => {
  const ada = await visit('about:blank', { person: 'ada' })
  const { channel } = (await ask(ada, 'ada', '/functions/createDM', { userId: 'bea@example.com' })).data
  const say = (bodyRich: string) =>
    ask(ada, 'ada', '/functions/sendChatMessage', { channelId: channel.id, bodyRich, client_request_id: bodyRich })
  const { message } = (await say('We leave at six.')).data
  const bea = await visit(`/Chat?channel=${channel.id}&message=${message.id}`, { person: 'bea', language: 'en' })
  const found = bea.getByRole('log', { name: 'Messages' }).getByText('We leave at six.')
  await found.waitFor()
  await bea.getByRole('link', { name: 'Home' }).first().click()
  await found.waitFor({ state: 'detached' })
  for (let number = 1; number <= 20; number++) await say(`Reason ${number}.`)
  await bea.goBack()
  await bea.getByText('Reason 20.').last().waitFor()
  await expect.poll(() => found.evaluate(element => element.getBoundingClientRect().top > 100)).toBe(true)
})

test('whoever turns the wheel while older messages arrive comes as far as they turn it', async () => {
  const ada = await visit('about:blank', { person: 'ada' })
  const { data } = await ask(ada, 'ada', '/functions/createChatChannel', {
    workspace_id: 'workspace',
    type: 'GROUP',
    name: 'Long way up',
    isPrivate: false,
  })
  const channelId = data.channel.id
  const say = (number: number) =>
    ask(ada, 'ada', '/functions/sendChatMessage', {
      channelId,
      bodyRich: `${number}.\nOne\nTwo\nThree`,
      client_request_id: `way-${number}`,
    })
  for (let ten = 0; ten < 200; ten += 10) await Promise.all(Array.from({ length: 10 }, (_, at) => say(ten + at)))
  await say(200)

  const page = await visit(`/Chat?channel=${channelId}`, { person: 'ada', isCalm: false }) // the wheel's way is smooth
  await page.getByText('200.').last().waitFor()
  const log = page.getByRole('log', { name: 'Messages' })
  const toEnd = () => log.evaluate(stream => Math.round(-stream.scrollTop))
  await log.hover()
  const client = await page.context().newCDPSession(page)
  await client.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  for (let turn = 1; turn <= 80; turn++) {
    await page.mouse.wheel(0, -100)
    await page.waitForTimeout(turn % 4 ? 16 : 150) // a finger goes back to the top of the wheel
  }
  await expect.poll(toEnd).toBe(8000)

  // What somebody says meanwhile moves nothing.
  const id = await log.evaluate(stream => {
    const { left, top, width, height } = stream.getBoundingClientRect()
    const block = document.elementFromPoint(left + width / 2, top + height / 2)!.closest('.chat-block')!
    return block.querySelector<HTMLElement>('[data-chat-message-id]')!.dataset.chatMessageId!
  })
  const message = log.locator(`[data-chat-message-id="${id}"]`)
  const top = () => message.evaluate(element => Math.round(element.getBoundingClientRect().top))
  const before = await top()
  await say(201)
  await log.getByText('201.').waitFor({ state: 'attached' })
  expect(await top()).toBe(before)
})

test('a link to a conversation of another workspace goes there first', async () => {
  const ada = await visit('/Chat', { person: 'ada' })
  const { id } = await ask(ada, 'ada', '/workspaces', { name: 'Second home' })
  await ada.goto(`/Chat?channel=${id}-general`)
  await ada.getByRole('heading', { name: 'General' }).waitFor()
  await ada.getByRole('banner').getByText('Second home').waitFor()
  await write(ada, 'Moved in')
  await ada.getByRole('log', { name: 'Messages' }).getByText('Moved in').waitFor()
  await expect.poll(() => ada.getByText('Sending…').count()).toBe(0)

  // A search goes along, too.
  const moving = { workspace_id: 'workspace', type: 'GROUP', name: 'Moving', isPrivate: false }
  await ask(ada, 'ada', '/functions/createChatChannel', moving)
  await ada.reload()
  await ada.getByRole('button', { name: 'Search messages' }).click()
  const panel = ada.getByRole('complementary', { name: 'Search messages' })
  await panel.getByRole('searchbox').fill('moved')
  await panel.getByRole('button', { name: 'Search filters' }).click()
  await ada.getByRole('combobox', { name: 'In', exact: true }).click()
  await ada.getByRole('option', { name: /Moving/ }).click()
  await ada.getByRole('button', { name: 'Apply' }).click()
  await ada.getByRole('banner').getByText('Example').waitFor()
  await expect.poll(() => panel.getByRole('searchbox').inputValue()).toBe('moved')
})

test('on a phone in Persian, a finger opens what can be done with a message, or pushes it aside to answer', async () => {
  const phone = await visit('about:blank', { person: 'ada', language: 'fa', width: 390 })
  const client = await phone.context().newCDPSession(phone)
  await client.send('Emulation.setTouchEmulationEnabled', { enabled: true })
  const { data } = await ask(phone, 'bea', '/functions/createDM', { userId: 'ada@example.com' })
  const said = { channelId: data.channel.id, bodyRich: 'قایق کجاست؟', client_request_id: 'where' }
  await ask(phone, 'bea', '/functions/sendChatMessage', said)
  await phone.goto('/Chat')
  await conversation(phone, /قایق/).click()
  const message = phone.getByRole('log').getByText('قایق کجاست؟')
  await message.waitFor()
  expect((await phone.getByRole('region', { name: 'Bea' }).boundingBox())?.width).toBe(390)

  let box = (await message.boundingBox())!
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', across?: number) =>
    client.send('Input.dispatchTouchEvent', {
      type,
      touchPoints: across === undefined ? [] : [{ x: box.x + box.width / 2 + across, y: box.y + box.height / 2 }],
    })
  await touch('touchStart', 0)
  await phone.getByRole('menu').waitFor()
  await touch('touchEnd')
  await phone.goBack()
  await phone.getByRole('menu').waitFor({ state: 'detached' })

  // A finger that stays on a reaction asks who that was, and does not join them.
  const { messages } = (await ask(phone, 'bea', '/functions/getChatMessages', { channelId: data.channel.id })).data
  await ask(phone, 'bea', '/functions/addChatReaction', { messageId: messages[0].id, emoji: '🚣', isOn: true })
  const reaction = phone.getByRole('button', { name: '🚣 1' })
  const chip = (await reaction.boundingBox())!
  const touchPoints = [{ x: chip.x + chip.width / 2, y: chip.y + chip.height / 2 }]
  await client.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints })
  const who = phone.locator('.reaction-details')
  await who.getByText('Bea').waitFor()
  await touch('touchEnd')
  await phone.keyboard.press('Escape')
  await who.waitFor({ state: 'detached' })
  expect(await reaction.getAttribute('aria-pressed')).toBe('false')

  const push = async () => {
    box = (await message.boundingBox())! // what came below it has moved it
    await touch('touchStart', 0)
    for (let across = 10; across <= 110; across += 20) await touch('touchMove', -across)
    await touch('touchEnd')
    return phone.getByRole('button', { name: 'لغو' }).count()
  }
  await expect.poll(push).toBe(1) // that comes a moment after the conversation
  await phone.getByRole('textbox', { name: /پیام به/ }).fill('در ساحل')
  await phone.getByRole('button', { name: 'ارسال', exact: true }).click() // the key makes a new line there
  await phone.getByRole('log').getByText('در ساحل').waitFor()
  await phone.goBack()
  await conversation(phone, /ساحل/).waitFor()
})
