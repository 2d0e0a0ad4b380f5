import type { Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { ask, visit } from '#tests/journey.ts'

async function createBoard(page: Page, title: string, type: 'Whiteboard' | 'Mind map') {
  await page.getByRole('button', { name: 'New board' }).click()
  const form = page.getByRole('dialog', { name: 'New board' })
  await form.getByRole('textbox', { name: 'Title' }).fill(title)
  await form.getByRole('radio', { name: type }).click()
  await form.getByRole('button', { name: 'Create' }).click()
  await page.getByRole('heading', { name: title }).waitFor()
}
const placeOf = async (item: Locator) => {
  const { x, y, width, height } = (await item.boundingBox())!
  return [x, y, width, height].map(Math.round)
}

test('two people work on one whiteboard at once, and neither loses anything', async () => {
  const ada = await visit('/Canvases', { person: 'ada' })
  await createBoard(ada, 'Pier', 'Whiteboard')
  await ada.getByRole('toolbar', { name: 'Tools' }).getByRole('button', { name: 'Sticky' }).click()
  const note = ada.getByRole('button', { name: 'Sticky: New sticky note' })
  const [x = 0, y = 0, width = 0, height = 0] = await placeOf(note)
  await ada.mouse.move(x + 50, y + 50)
  await ada.mouse.down()
  await ada.mouse.move(x + 150, y + 90, { steps: 4 })
  await ada.mouse.up()
  expect(await placeOf(note)).toEqual([x + 100, y + 40, width, height])
  await ada.keyboard.press('ArrowLeft')
  await ada.keyboard.press('Shift+ArrowDown')
  expect(await placeOf(note)).toEqual([x + 90, y + 40, width, height + 10])
  await ada.keyboard.type('Ropes')
  await ada.keyboard.press('Escape')

  // It waits on the device.
  await ada.getByText('Kept on this device').waitFor()
  await ada.reload()
  await ada.getByRole('button', { name: 'Sticky: Ropes' }).waitFor()
  await ada.getByRole('button', { name: 'Save', exact: true }).click()
  await ada.getByText('Whiteboard saved').waitFor()

  const bea = await visit(new URL(ada.url()).pathname + new URL(ada.url()).search, { person: 'bea' })
  await bea.getByRole('button', { name: 'Sticky: Ropes' }).dblclick()
  await bea.keyboard.type('New ropes')
  await bea.getByRole('button', { name: 'Circle' }).click()
  await ada.getByRole('button', { name: 'Rectangle' }).click()
  await ada.getByRole('button', { name: 'Save', exact: true }).click()
  await bea.getByText('Somebody has saved this board').waitFor()
  await bea.getByRole('button', { name: 'Save', exact: true }).click()
  await bea.getByText('Version conflict detected').waitFor()
  await bea.getByRole('button', { name: 'Refresh' }).click()
  await bea.getByRole('button', { name: 'Save', exact: true }).click()
  await bea.getByText('Whiteboard saved').waitFor()
  // She has changed nothing since, so hers is the new one at once.
  await ada.getByRole('button', { name: 'Sticky: New ropes' }).waitFor()
  await ada.getByLabel('Circle').waitFor()
  await ada.getByLabel('Rectangle').waitFor()
})

test('a mind map grows from the keyboard, and on a phone', async () => {
  const ada = await visit('/Canvases', { person: 'ada', width: 390 })
  await createBoard(ada, 'Harbour', 'Mind map')
  await ada.getByRole('button', { name: 'Start map' }).click()
  await ada.keyboard.type('Boats')
  await ada.keyboard.press('Enter')
  const boats = ada.getByRole('listitem').filter({ hasText: 'Boats' })
  for (const name of ['Sails', '  ']) {
    await boats.getByRole('button', { name: 'Add child' }).click()
    await ada.getByRole('textbox', { name: 'Text of the node' }).fill(name)
    await ada.keyboard.press('Enter')
  }
  await ada.getByRole('button', { name: 'New node' }).waitFor()
  await boats.getByRole('button', { name: 'Collapse branch' }).click()
  expect(await ada.getByRole('button', { name: 'Sails' }).count()).toBe(0)
  await boats.getByRole('button', { name: 'Expand branch' }).click()
  await ada.getByRole('button', { name: 'Sails' }).waitFor()
  await ada.getByRole('button', { name: 'Save', exact: true }).click()
  await ada.getByText('Mind map saved').waitFor()
  await boats.getByRole('button', { name: 'Delete' }).click()
  await ada.getByText('This mind map is empty').waitFor()
  await ada.getByRole('button', { name: 'Undo' }).click()
  await ada.getByRole('button', { name: 'Sails' }).waitFor()
})

test('a board is shared alone, and whoever may only read it is offered nothing more', async () => {
  const ada = await visit('/Canvases', { person: 'ada' })
  await createBoard(ada, 'Quay', 'Whiteboard')
  const id = new URL(ada.url()).searchParams.get('canvas_id')!
  await ada.getByRole('toolbar', { name: 'Tools' }).getByRole('button', { name: 'Sticky' }).click()
  await ada.getByRole('button', { name: 'Save', exact: true }).click()
  await ada.getByText('Whiteboard saved').waitFor()

  const share = (name: string, input: object) => ask(ada, 'ada', `/functions/${name}`, { kind: 'Canvas', id, ...input })
  const who = { type: 'USER', id: 'bea@example.com' }
  await share('openToWorkspace', { isOpen: false })
  const bea = await visit(`/Canvases?canvas_id=${id}`, { person: 'bea' })
  await bea.getByText('This board is not here').waitFor()
  await share('shareWith', { who, level: 'VIEW' })
  await bea.getByText('New sticky note').waitFor()
  for (const name of ['Save', 'Sticky']) expect(await bea.getByRole('button', { name, exact: true }).count()).toBe(0)
  await share('shareWith', { who, level: 'EDIT' })
  await bea.getByRole('button', { name: 'Save', exact: true }).waitFor()
})
