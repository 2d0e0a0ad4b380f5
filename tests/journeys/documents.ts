import { mkdirSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { dropFiles, dropPath, makePdf } from '#tests/dropFiles.ts'
import { ask, makeFolder, visit } from '#tests/journey.ts'
import { listKept } from '#tests/listKept.ts'
import { makeFilm } from '#tests/makeFilm.ts'
import { taskEdit } from '#tests/taskEdit.ts'

const MEGABYTE = 2 ** 20

test('files that are dropped into a library arrive over a lost connection, for whoever is let in', async () => {
  const ada = await visit('/Documents?mode=libraries', { person: 'ada' })
  await ada.getByRole('button', { name: 'New library' }).click()
  await ada.getByRole('textbox', { name: 'Name' }).fill('Contracts')
  await ada.getByRole('button', { name: 'Create' }).click()
  await ada.getByRole('link', { name: 'Contracts' }).click()
  await ada.getByRole('heading', { name: 'Contracts' }).waitFor()

  let parts = 0
  await ada.route('**/api/uploads/parts/*', route => {
    parts += 1
    return parts === 2 ? route.abort('connectionreset') : route.continue()
  })
  await dropFiles(ada.getByText('Drop files here, or choose them'), [
    { name: 'Berth.pdf', type: 'application/pdf', content: makePdf('The berth') },
    { name: 'Pier.mp4', type: 'video/mp4', content: Buffer.alloc(12 * MEGABYTE, 7) },
  ])
  const rows = ada.getByRole('region', { name: 'Files and folders' }).getByRole('listitem')
  await expect.poll(() => rows.count()).toBe(2)
  await ada.getByText('12 MB').waitFor()
  expect(parts).toBeGreaterThan(3)

  // For those alone who are let in.
  await ada.getByRole('link', { name: 'Libraries' }).click()
  await ada.getByRole('button', { name: 'Actions for Contracts' }).click({ force: true })
  await ada.getByRole('menuitem', { name: 'Share' }).click()
  await ada.getByRole('switch', { name: /Everyone|workspace/ }).click()
  await ada.getByRole('button', { name: 'Done' }).click()
  await ada.getByRole('link', { name: 'Contracts' }).click()
  await ada.getByRole('link', { name: 'Berth.pdf' }).waitFor()

  const bea = await visit(new URL(ada.url()).pathname + new URL(ada.url()).search, { person: 'bea', width: 390 })
  await bea.getByRole('button', { name: 'Request access' }).click()
  await bea.getByText('Request submitted.').waitFor()
  await ada.goto('/AccessRequests')
  await ada.getByRole('button', { name: 'Always allow for this item' }).click()
  await bea.getByRole('link', { name: 'Berth.pdf' }).click()
  await bea.getByRole('dialog').getByText('Berth.pdf').first().waitFor()
  await bea.getByRole('region', { name: 'Berth.pdf' }).waitFor()
})

test('a file that somebody adds without a connection is there once, also if their page ends just when it arrives', async () => {
  const ada = await visit('about:blank', { person: 'ada' })
  const { data: library } = await ask(ada, 'ada', '/functions/createLibrary', { name: 'Receipts' })
  await ada.goto(`/Documents?node=${library.id}`)
  const place = ada.getByText('Drop files here, or choose them')
  await place.waitFor()
  await ada.waitForLoadState('networkidle') // what keeps files comes after the page
  await ada.context().setOffline(true)
  await dropFiles(place, [{ name: 'Ferry.pdf', type: 'application/pdf', content: makePdf('The ferry') }])
  await expect.poll(() => listKept(ada)).toHaveLength(1)
  const listFiles = async () => {
    const files = await ask(ada, 'bea', '/entities/DocumentEntry/filter', { query: { parent_id: library.id } })
    return files.map(({ name }: { name: string }) => name)
  }
  await ada.route('**/functions/addLibraryFile', route => void route.fetch()) // the page never hears of it
  await ada.context().setOffline(false)
  await expect.poll(listFiles).toEqual(['Ferry.pdf'])
  await ada.unrouteAll()
  ada.on('dialog', dialog => void dialog.accept())
  await ada.reload()
  await expect.poll(() => listKept(ada)).toEqual([])
  expect(await listFiles()).toEqual(['Ferry.pdf'])
})

test('a dropped folder arrives as folders with their files', async () => {
  const ada = await visit('about:blank', { person: 'ada' })
  const { data: library } = await ask(ada, 'ada', '/functions/createLibrary', { name: 'Pictures' })
  await ada.goto(`/Documents?node=${library.id}`)
  const folder = join(makeFolder(), 'Harbour')
  mkdirSync(join(folder, 'Boats'), { recursive: true })
  writeFileSync(join(folder, 'Plan.txt'), 'The plan')
  writeFileSync(join(folder, 'Boats', 'Sails.txt'), 'Two sails')
  const place = ada.getByText('Drop files here, or choose them')
  await place.waitFor()
  await dropPath(place, folder)
  await ada.getByText('“Harbour” is in the library').waitFor()
  await ada.getByRole('link', { name: 'Harbour' }).click()
  await ada.getByRole('link', { name: 'Plan.txt' }).waitFor()
  await ada.getByRole('link', { name: 'Boats' }).click()
  await ada.getByRole('link', { name: 'Sails.txt' }).click()
  await ada.getByText('Two sails').waitFor()
})

test('people go from file to file, and read why one does not show', async () => {
  const ada = await visit('about:blank', { person: 'ada' })
  const library = await ask(ada, 'ada', '/functions/createLibrary', { name: 'Films' })
  await ada.goto(`/Documents?node=${library.data.id}`)
  await dropFiles(ada.getByText('Drop files here, or choose them'), [
    { name: 'Pier.mp4', type: 'video/mp4', content: Buffer.alloc(1000, 7) },
    { name: 'Ropes.txt', type: 'text/plain', content: Buffer.from('Twelve ropes') },
  ])
  await ada.getByRole('link', { name: 'Pier.mp4' }).click()
  await ada.getByText('The browser could not play or display this file.').waitFor()
  await ada.getByRole('button', { name: /(Next|Previous) file/ }).click()
  await ada.getByText('Twelve ropes').waitFor()

  await ada.route('**/openLibraryFile', route => route.abort())
  await ada.getByRole('button', { name: /(Next|Previous) file/ }).click()
  await ada.getByText('The server cannot be reached.').waitFor()
  await ada.unroute('**/openLibraryFile')
  await ada.getByRole('button', { name: 'Try again' }).click()
  await ada.getByText('The browser could not play or display this file.').waitFor()
})

test('a public link opens a folder in a private window until it is revoked', async () => {
  const ada = await visit('about:blank', { person: 'ada' })
  const library = await ask(ada, 'ada', '/functions/createLibrary', { name: 'Harbour' })
  await ada.goto(`/Documents?node=${library.data.id}`)
  const berth = { name: 'Berth.pdf', type: 'application/pdf', content: makePdf('The berth') }
  const { name, mimeType: type, buffer: content } = await makeFilm(ada, 'Tide.webm')
  await dropFiles(ada.getByText('Drop files here, or choose them'), [berth, { name, type, content }])
  for (const name of ['Berth.pdf', 'Tide.webm']) await ada.getByRole('link', { name }).waitFor()
  await ada.getByRole('link', { name: 'Libraries' }).click()
  const actions = ada.getByRole('button', { name: 'Actions for Harbour' })
  await actions.click({ force: true })
  await ada.getByRole('menuitem', { name: 'Share' }).click()
  await ada.getByText('Expiring public links').click()
  await ada.getByRole('button', { name: 'Create link' }).click()
  const address = await ada.getByRole('textbox', { name: 'Share link' }).inputValue()

  const visitor = await visit(new URL(address).pathname)
  await visitor.getByRole('button', { name: 'Berth.pdf' }).click()
  await visitor.getByRole('region', { name: 'Berth.pdf' }).waitFor()
  expect(await visitor.getByRole('button', { name: 'Download' }).count()).toBe(0)
  await visitor.keyboard.press('Escape')
  await visitor.getByRole('button', { name: 'Tide.webm' }).click()
  const film = visitor.locator('video')
  await film.waitFor()
  await expect.poll(() => film.evaluate((video: HTMLVideoElement) => video.currentTime)).toBeGreaterThan(0)

  await ada.getByRole('button', { name: 'Revoke link' }).click()
  await ada.getByRole('button', { name: 'Revoke link' }).waitFor({ state: 'detached' })
  await visitor.reload()
  await visitor.getByText('Share unavailable').waitFor()
})

test('people find the folder and the file that were shared with them alone', async () => {
  const ada = await visit('about:blank', { person: 'ada' })
  await ask(ada, 'ada', '/functions/createLibrary', { name: 'Charts' })
  const library = await ask(ada, 'ada', '/entities/DocumentLibrary', { name: 'Boats', is_private: true })
  await ada.goto(`/Documents?node=${library.id}`)
  const tide = { name: 'Tide.txt', type: 'text/plain', content: Buffer.from('High at noon') }
  await dropFiles(ada.getByText('Drop files here, or choose them'), [tide])
  const address = await ada.getByRole('link', { name: 'Tide.txt' }).getAttribute('href')
  const file = new URL(address!, ada.url()).searchParams.get('file')
  const { data: folder } = await ask(ada, 'ada', '/functions/createLibraryFolder', {
    parent_id: library.id,
    name: 'Sails',
  })
  await ask(ada, 'ada', '/functions/createLibraryFolder', { parent_id: folder.id, name: 'Spare sails' })
  for (const person of ['gil', 'bea'])
    for (const item of [
      { kind: 'DocumentFolder', id: folder.id },
      { kind: 'DocumentEntry', id: file },
    ]) {
      const who = { type: 'USER', id: `${person}@example.com` }
      await ask(ada, 'ada', '/functions/shareWith', { ...item, who, level: person === 'bea' ? 'EDIT' : 'VIEW' })
    }
  for (const person of ['gil', 'bea'] as const) {
    const page = await visit('/Documents', { person })
    await page.getByRole('link', { name: 'Sails', exact: true }).waitFor()
    // Bea sees other libraries as well.
    expect(await page.getByRole('link', { name: 'Charts' }).count()).toBe(person === 'bea' ? 1 : 0)
    expect(await page.getByRole('link', { name: 'Spare sails' }).count()).toBe(0)
    await page.getByRole('link', { name: 'Tide.txt' }).click()
    await page.getByText('High at noon').waitFor()
    await page.keyboard.press('Escape')
    await page.getByRole('link', { name: 'Sails', exact: true }).click()
    await page.getByRole('link', { name: 'Spare sails' }).waitFor()
    if (person === 'gil') continue
    await ask(page, 'bea', '/functions/createLibraryFolder', { parent_id: folder.id, name: 'Ropes' })
    await page.getByRole('button', { name: 'Actions for Ropes' }).click()
    await page.getByRole('menuitem', { name: 'Move', exact: true }).click()
    const dialog = page.getByRole('dialog', { name: 'Move “Ropes”' })
    await dialog.getByRole('option', { name: 'Spare sails' }).click()
    await dialog.getByRole('button', { name: 'Move here' }).click()
    await page.getByRole('link', { name: 'Ropes' }).waitFor({ state: 'detached' })
  }
})

test('a task has its documents: linked, attached and mentioned', async () => {
  const ada = await visit('about:blank', { person: 'ada' })
  const { data: library } = await ask(ada, 'ada', '/functions/createLibrary', { name: 'Orders' })
  const place = { scope_type: 'WORKSPACE', scope_id: 'workspace' }
  await ask(ada, 'ada', '/functions/createDoc', { ...place, title: 'Rope guide' })
  const { id: list_id } = await ask(ada, 'ada', '/entities/List', { name: 'Deck', space_id: 'studio' })
  await ask(ada, 'ada', '/tasks/order-ropes/edits', taskEdit({ title: 'Order ropes', list_id }, 'create'))
  await ada.goto(`/Documents?node=${library.id}`)
  const offer = { name: 'Offer.pdf', type: 'application/pdf', content: makePdf('Twelve ropes') }
  await dropFiles(ada.getByText('Drop files here, or choose them'), [offer])
  await ada.getByRole('link', { name: 'Offer.pdf' }).waitFor()

  await ada.goto('/TaskPermalink?task_id=order-ropes')
  const task = ada.getByRole('dialog', { name: 'Order ropes', exact: true })
  await task.getByRole('tab', { name: /Action items/ }).click()
  await task.getByRole('button', { name: 'Link a document' }).click()
  await ada.getByRole('option', { name: 'Rope guide' }).click()
  await task.getByRole('link', { name: 'Rope guide' }).waitFor()

  await task.getByRole('button', { name: 'Add files' }).click()
  await ada.getByRole('menuitem', { name: 'Attach document' }).click()
  for (const name of [/Offer.pdf/, /Rope guide/]) await ada.getByRole('checkbox', { name }).click()
  await ada.getByRole('button', { name: 'Attach', exact: true }).click()
  const comment = task.getByRole('textbox', { name: /comment/i })
  await comment.click()
  await ada.keyboard.type('See @@@Rope')
  await ada.getByRole('option', { name: /Rope guide/ }).click()
  await ada.keyboard.press('Control+Enter')
  const said = task.getByRole('article').filter({ hasText: 'See' })
  await said.getByRole('link', { name: 'Document: Rope guide' }).waitFor()
  for (const name of ['Offer.pdf', 'Rope guide.pdf']) await said.getByText(name).waitFor()
})
