/*
 * Takes one sale through the whole CRM: rights and prices, offer, approval, acceptance, invoice,
 * payment, amendment and refund. Each person has a page of their own, and some pages stay open to
 * the end, so that changes by others must reach them. `confirm` and its relatives work the
 * dialogs; `approveAndIssue`, `invoice`, `book` and `expectEverywhere` are steps that return with
 * other amounts. Accounting and payments are answered by hosts that the test starts. The order
 * matters throughout, as each step uses the state that the last one left behind.
 */
import type { Locator, Page } from 'playwright-core'
import { expect, onTestFinished, test } from 'vitest'
import { openServer } from '#tests/app.ts'
import { findPort } from '#tests/findPort.ts'
import { visit } from '#tests/journey.ts'
import { readMail } from '#tests/mails.ts'
import { odooKey, startOdooHost } from '#tests/odooHost.ts'
import { merchantKey, startPaymentHost } from '#tests/paymentHost.ts'
import { pdfText } from '#tests/pdfText.ts'
import { password } from '#tests/people.ts'

/** Who works with customers all day has unfolded all groups of the navigation, and what records do not hold yet. */
const remembered = {
  'ririda:crm-navigation:sections': JSON.stringify({
    overview: true,
    customers: true,
    sales: true,
    administration: true,
  }),
  'ririda:crm-empty-blocks': 'true',
}

/**
 * When one dialog opens from another, the last is the one on top. It is looked up at each use, so
 * after that one has closed, the same call gives the dialog beneath.
 */
const dialogOf = (page: Page) => page.getByRole('dialog').last()

async function choose(within: Locator, field: string, option: string | RegExp) {
  await within.getByRole('combobox', { name: field, exact: true }).click()
  // The options are sought on the whole page, since `within` may be a dialog or the main part and
  // the list can unfold outside of it.
  await within.page().getByRole('option', { name: option }).first().click()
}

/** To a part of the CRM, as its navigation calls it. */
const open = (page: Page, section: string) =>
  page.getByRole('navigation', { name: 'CRM' }).getByRole('link', { name: section, exact: true }).first().click()

/** Fills in the dialog that is open, ticks that it was reviewed, and waits until it has closed. */
async function confirm(page: Page, button: string, fields: Record<string, string> = {}) {
  const dialog = dialogOf(page)
  // Keeps the title before anything is clicked. The wait at the end needs it, because `dialogOf`
  // would by then point to another dialog, if one lies beneath.
  const title = await dialog.getByRole('heading').first().innerText()
  for (const [label, text] of Object.entries(fields)) await dialog.getByLabel(label, { exact: true }).fill(text)
  // Not every dialog has this checkbox, so it is counted first; `count` does not wait, and the
  // dialog must already show it.
  const review = dialog.getByRole('checkbox', { name: /^I (reviewed|have checked)/ })
  // With a click: while the server is asked anew whether they may use the CRM, it takes effect a moment later.
  if (await review.count()) await review.click()
  await dialog.getByRole('button', { name: button, exact: true }).click()
  await page.getByRole('dialog', { name: title }).waitFor({ state: 'detached' })
}

/** The same where the server first shows what will come of it. */
async function reviewAndConfirm(page: Page, review: string, button: string) {
  await dialogOf(page).getByRole('button', { name: review }).click()
  // The checkbox comes with the answer of the server. Without this wait, `confirm` could count
  // none, leave it unticked and then wait for a button that stays disabled.
  await dialogOf(page).getByRole('checkbox').waitFor()
  await confirm(page, button)
}

/** From the middle of the last month to that of the next. */
async function chooseDays(page: Page, start: string, end: string) {
  // Both ends lie on the 15th of a neighbouring month, so today falls within the period on
  // whatever day the test runs.
  for (const [field, month] of [
    [start, 'Previous month'],
    [end, 'Next month'],
  ] as const) {
    await dialogOf(page).getByRole('button', { name: field }).click()
    await page.getByRole('button', { name: month }).click()
    // Days of the neighbouring months may be shown as well, but a 15th is never among those that
    // fill up the first or last week.
    await page.getByRole('gridcell', { name: '15' }).first().click()
  }
}

test('a team sells passes at the price of the customer, who pays in parts, wants more and gets money back, and everybody reads the same amounts', async () => {
  const [odoo, gateway] = await Promise.all([startOdooHost(), startPaymentHost()])
  // The port is found beforehand because `ADDRESS` has to contain it when the server starts.
  const PORT = String(await findPort())
  const ADDRESS = `http://127.0.0.1:${PORT}`
  const server = await openServer({ ...odoo.settings, ...gateway.settings, PORT, ADDRESS, PREVIEW_ACCOUNTS: '*' })
  onTestFinished(async () => {
    // The server is stopped before the hosts on which it calls.
    await server.stop()
    await odoo.stop()
    gateway.stop()
  })

  // Ada lets Bea sell, and Gil lead the sales.
  const enter = (person: string, path = '/CRM') => visit(path, { person, remembered }, server)
  const ada = await enter('ada', '/Roles')
  // Changes the role that Bea has, so the right reaches her without a role of her own.
  await ada.getByRole('button', { name: 'Edit User' }).click()
  await dialogOf(ada).getByRole('switch', { name: 'Use the CRM' }).check()
  await confirm(ada, 'Update')
  await ada.getByRole('button', { name: 'Create Role' }).click()
  await choose(dialogOf(ada), 'Access preset', 'User')
  for (const right of ['Use the CRM', 'Manage forecasts, targets and commissions'])
    await dialogOf(ada).getByRole('switch', { name: right }).check()
  await confirm(ada, 'Create', { 'Role Name': 'Head of sales' })
  await ada.goto('/Members')
  await ada.getByRole('button', { name: 'Actions for Gil' }).click()
  await ada.getByRole('menuitem', { name: 'Change role' }).click()
  await ada.getByRole('menuitemradio', { name: 'Head of sales' }).click()
  // Gil enters later, and his pages depend on the role, so its change has to be visible first.
  await ada.getByRole('row', { name: /Gil/ }).getByText('Head of sales').waitFor()
  await ada.getByRole('button', { name: 'Studio', exact: true }).hover()
  await ada.getByRole('button', { name: 'Add a list to Studio' }).click()
  // The list will hold the task in which Bea stores the PDF of the offer.
  await confirm(ada, 'Create', { Name: 'Offers' })
  await ada.goto('/OfficeAutomation?tab=teams')
  await ada.getByRole('button', { name: 'New team' }).click()
  // Bea and Gil are in the same team; Bea's deal will belong to it.
  for (const name of [/Bea/, /Gil/]) await dialogOf(ada).getByRole('option', { name }).click()
  await confirm(ada, 'Create team', { 'Team name': 'Sales' })

  // She sets up what they sell, what needs an approval, and where invoices and money go.
  await ada.goto('/CRM')
  await ada.getByRole('button', { name: 'Preview changes' }).click()
  await ada.getByRole('checkbox', { name: /^I reviewed/ }).check()
  // The parts of the CRM are installed before anything is entered in it.
  await ada.getByRole('button', { name: 'Install selected components' }).click()
  await ada.getByRole('button', { name: 'Add company' }).click()
  await confirm(ada, 'Save', { Name: 'Linden' })
  await open(ada, 'Products and services')
  await ada.getByRole('button', { name: 'Add product' }).first().click()
  // The general price differs from the 900,000 of the price book below, so a total tells which of
  // the two was used.
  await confirm(ada, 'Save', { Name: 'Season pass', Price: '1,000,000', Unit: 'pass' })
  await open(ada, 'Price books')
  await ada.getByRole('button', { name: 'New price book' }).first().click()
  await confirm(ada, 'Save', { Name: 'Harbour companies' })
  await choose(ada.getByRole('main'), 'Add product', /Season pass/)
  // Price and tax go together into the published version: one pass costs 900,000 and, with 10 %,
  // 990,000.
  await ada.getByLabel('Price', { exact: true }).fill('900,000')
  await ada.getByLabel('Tax %', { exact: true }).fill('10')
  await ada.getByRole('button', { name: 'Publish version 1' }).click()
  // Publishing is finished when the page says since when the version counts; leaving earlier could
  // interrupt it.
  await ada.getByText(/^counts since/).waitFor()
  await open(ada, 'Quotation approval policy')
  await ada.getByRole('switch', { name: 'Quotations need an approval' }).click()
  await ada.getByRole('button', { name: 'Add condition' }).click()
  // No threshold is typed in, so the condition keeps the one that the page proposes.
  await ada.getByRole('menuitem', { name: 'Discount greater than' }).click()
  await choose(ada.getByRole('main'), 'Add a colleague', /Gil/)
  await ada.getByRole('button', { name: 'Publish' }).click()
  await ada.getByRole('button', { name: 'Approval policy history' }).waitFor()
  await open(ada, 'Quotation templates')
  await ada.getByRole('button', { name: 'New template' }).first().click()
  await dialogOf(ada)
    .getByRole('checkbox', { name: /^Publish this/ })
    .check()
  await confirm(ada, 'Publish', { Name: 'House paper' })
  await open(ada, 'Market workflows')
  await ada.getByRole('button', { name: 'Connect Zarinpal' }).click()
  // The keys are those that the payment host knows. The refund token is optional for payments, but
  // the last part of this test gives money back.
  await confirm(ada, 'Save merchant', {
    'Merchant identifier': merchantKey.merchantId,
    'Refund access token (optional)': merchantKey.refundAccessToken,
    'Refund terminal identifier (optional)': merchantKey.refundTerminalId,
  })
  await open(ada, 'Accounting references')
  await ada.getByRole('tab', { name: 'Connection settings' }).click()
  await ada.getByRole('button', { name: 'Connect Odoo invoicing' }).click()
  await dialogOf(ada)
    .getByRole('checkbox', { name: /^Enable reviewed draft/ })
    .check()
  // The connection is verified while it is saved, so the accounting host has to be running
  // already.
  await confirm(ada, 'Verify and save connection', {
    'Connection name': 'Books',
    'Odoo login': odooKey.login,
    'Odoo API key': odooKey.apiKey,
  })
  await ada.getByRole('button', { name: 'Manage financial access' }).click()
  // Ada gives herself both rights: to read the amounts and to have draft invoices made.
  for (const right of ['Read financial references', 'Create reviewed draft invoices'])
    await dialogOf(ada).getByRole('checkbox', { name: right }).check()
  await confirm(ada, 'Save access')

  // Linden gets prices and an account of its own.
  async function welcomeLinden() {
    // Uses Ada's page alone, while `planSales` uses pages of Gil, so the two can run side by side
    // without taking a page from each other.
    await open(ada, 'Companies')
    await ada.getByRole('link', { name: /Linden/ }).click()
    await ada.getByRole('button', { name: 'Assign price book' }).click()
    await choose(dialogOf(ada), 'Price book', /Harbour companies/)
    await confirm(ada, 'Save reviewed assignment')
    await ada.getByRole('button', { name: 'Bind exact original accounting account' }).click()
    await choose(dialogOf(ada), 'Customer account', 'Linden')
    // Ties Linden to an account in the books, without which the later invoices would have no one
    // to go to.
    await reviewAndConfirm(ada, 'Review this account', 'Save reviewed change')
  }
  // Meanwhile Gil says what Bea is to sell, what she gets of it, and what he wants to read.
  async function planSales() {
    const gil = await enter('gil')
    await open(gil, 'Sales targets')
    await gil.getByRole('button', { name: 'New target' }).first().click()
    await choose(dialogOf(gil), 'Salesperson', /Bea/)
    await chooseDays(gil, 'Starts on', 'Ends on')
    await confirm(gil, 'Save target', { 'Target name': 'This season', 'Target amount': '200,000,000' })
    await open(gil, 'Collections and commission proposals')
    await gil.getByRole('tab', { name: 'Commission proposals' }).click()
    await gil.getByRole('button', { name: 'New rule' }).click()
    await choose(dialogOf(gil), 'First-win credited salesperson', /Bea/)
    await chooseDays(gil, 'Credit period starts', 'Credit period ends')
    // At 5 percent, 100,980,000 received makes a commission of 5,049,000.
    await confirm(gil, 'Save rule', { 'Rule name': 'A twentieth', 'Rate percent': '5' })
    // A second page of Gil that stays on the report, while the first goes on to approve and to
    // forecast.
    const report = await enter('gil')
    await open(report, 'Reports')
    await report.getByRole('button', { name: 'New report' }).click()
    await confirm(report, 'Create', { 'Report name': 'Sales' })
    await report.getByRole('button', { name: 'Add widget' }).click()
    await choose(dialogOf(report), 'What it counts', 'Deals')
    await choose(dialogOf(report), 'Show as', 'Number')
    await choose(dialogOf(report), 'Measure', 'Sum of amounts')
    // A sum of amounts needs one currency; the deal of this test is in IRR.
    await choose(dialogOf(report), 'Currency', 'IRR')
    await confirm(report, 'Add widget', { Title: 'All deals' })
    return [gil, report] as const
  }
  // Both must be finished before Bea makes an offer: the price comes from Ada's part, and the
  // credit for it from Gil's.
  const [[gil, report]] = await Promise.all([planSales(), welcomeLinden()])

  // Bea, whose only team is Sales, offers a hundred passes, and then more of them for less, which Gil approves.
  const bea = await enter('bea')
  await bea.getByRole('button', { name: 'Add deal' }).click()
  await choose(dialogOf(bea), 'Customer', 'Linden')
  await confirm(bea, 'Save', { Title: 'Passes' })
  await bea.getByRole('link', { name: 'Passes' }).first().click()
  await bea.getByRole('button', { name: 'Add quotation' }).click()
  await dialogOf(bea).getByLabel('Item', { exact: true }).fill('Season')
  await bea.getByRole('option', { name: /Season pass/ }).click()
  // Waits for the price of the customer to arrive, so that the total is not made with the general
  // one.
  await dialogOf(bea).getByText('Assigned customer price · Harbour companies').waitFor()
  await confirm(bea, 'Save quotation', { Quantity: '100', 'Discount %': '10' })
  const offer = bea.getByRole('region', { name: 'Quotation', exact: true })
  // 100 × 900,000 = 90,000,000, less 10 % is 81,000,000, and 10 % tax on that makes 89,100,000.
  await offer.getByText('89,100,000 IRR').waitFor()
  await offer.getByRole('button', { name: 'More' }).click()
  await bea.getByRole('menuitem', { name: 'New version' }).click()
  await confirm(bea, 'Save version 2', { Quantity: '120', 'Discount %': '15' })
  // 120 × 900,000 = 108,000,000, less 15 % is 91,800,000, and with 10 % tax 100,980,000. The tax
  // is taken after the discount.
  await offer.getByText('100,980,000 IRR').waitFor()
  await offer.getByRole('button', { name: 'More' }).click()
  await bea.getByRole('menuitem', { name: 'Open the quotation' }).click()

  // Goes back and forth between the pages of Bea and Gil. Hers stays open, and the button for
  // issuing works only after his approval has reached it. The amendment takes the same way later.
  async function approveAndIssue(evidence: string) {
    await bea.getByRole('button', { name: 'Request internal approval' }).click()
    await confirm(bea, 'Request internal approval')
    await open(gil, 'My Work')
    await gil.getByRole('link', { name: 'Passes' }).click()
    await gil.getByLabel('Evidence').fill(evidence)
    await gil.getByRole('checkbox', { name: /^I have checked/ }).check()
    await gil.getByRole('button', { name: 'Approve' }).click()
    await bea.getByRole('button', { name: 'Issue current quotation' }).click()
    await confirm(bea, 'Issue current quotation')
  }
  await approveAndIssue('They come each year')
  await bea.getByRole('button', { name: 'Save as PDF in a task' }).click()
  // This opens a second dialog over the first, which waits for a task in which to put the PDF.
  await dialogOf(bea).getByRole('button', { name: 'Create follow-up task' }).click()
  await dialogOf(bea)
    .getByRole('button', { name: /^Destination list/ })
    .click()
  await bea.getByRole('option', { name: 'Offers' }).click()
  // The first call closes the dialog of the task, the second the one beneath it, which now has its
  // destination.
  await confirm(bea, 'Create and connect task', { 'Task title': 'Papers of Linden' })
  await confirm(bea, 'Create and save')
  const links = bea.getByRole('region', { name: 'Secure customer quotation acceptance' })
  await links.getByRole('button', { name: 'Create acceptance link' }).click()
  // There is no link yet, because Linden has nobody who could accept. The dialog stays open until
  // that has changed.
  await dialogOf(bea).getByText('Ada, who looks after them, can invite them').waitFor()

  // Ada does, and Una joins the page of Linden on her phone. She reads there what she was offered, and accepts it. Bea has won.
  await ada.getByRole('button', { name: 'Invite customer' }).click()
  await confirm(ada, 'Create customer invitation', { 'Intended account email': 'una@example.com' })
  const invitation = await ada.getByRole('link', { name: 'Open customer invitation' }).getAttribute('href')
  const una = await visit(invitation!, { person: 'una', width: 390 }, server)
  await una.getByLabel('Password').fill(password)
  await una.getByRole('button', { name: 'Mail me a code' }).click()
  // The code is read from the mail to the invited address, so it shows that Una can open that
  // mailbox.
  await una.getByLabel('Code').fill((await readMail(server.DATA_DIR, 'una@example.com')).code)
  await una.getByRole('button', { name: 'Verify' }).click()
  await una.getByRole('button', { name: 'Join' }).click()
  // Joining alone shows her nothing; the offer reaches her with the link that Bea makes next.
  await una.getByText('Nothing is shared with you at the moment.').waitFor()
  // Goes on in the dialog that was left open, which must have learnt by now that the customer has
  // joined.
  await reviewAndConfirm(bea, 'Review original quotation', 'Create acceptance link')
  // From a blank page, the next address is loaded anew, even where it differs from the last one in
  // its fragment alone.
  await una.goto('about:blank')
  await una.goto((await links.getByRole('link', { name: 'Open quotation link' }).getAttribute('href'))!)
  // The wait for the download is set up together with the click; begun after it, it could miss a
  // quick one.
  const [pdf] = await Promise.all([
    una.waitForEvent('download'),
    una.getByRole('button', { name: 'Download original quotation PDF' }).click(),
  ])
  expect(await pdfText(pdf)).toContain('100,980,000')
  await una.getByRole('checkbox').check()
  await una.getByRole('button', { name: 'Accept original quotation' }).click()
  await bea.getByRole('link', { name: 'Passes' }).first().click()
  // What Una accepted becomes the amount of the deal here, and not by itself: report and forecast
  // below read it from there.
  await bea.getByRole('button', { name: 'Use the accepted total' }).click()
  // The report has stayed open since before the deal existed. As there is one deal, the sum is its
  // amount.
  await report.getByText('100,980,000 IRR').waitFor()
  await open(gil, 'Historical forecasts')
  await gil.getByRole('button', { name: 'New forecast' }).click()
  await confirm(gil, 'Save historical forecast', { 'Forecast name': 'This season' })
  await gil.getByText('100980000 IRR').first().waitFor()
  // The forecast was saved while the deal was still open; from here on it counts as won for target
  // and commission.
  await bea.getByRole('list', { name: 'Stage' }).getByRole('button', { name: 'Won' }).click()

  /** On pages that stay open, everybody reads what was sold, what of it is left to pay, and what Bea gets. */
  const [target, customer] = await Promise.all([enter('bea'), enter('gil')])
  await open(target, 'Sales targets')
  await target.getByRole('link', { name: /This season/ }).click()
  await open(customer, 'Companies')
  await customer.getByRole('link', { name: /Linden/ }).click()
  // Ada and Gil open their section anew, while the other four pages are left where they are and
  // must have followed on their own.
  async function expectEverywhere(sold: string, owed: string, commission: string) {
    await open(ada, 'Collections and commission proposals')
    await open(gil, 'Collections and commission proposals')
    await gil.getByRole('tab', { name: 'Commission proposals' }).click()
    // The amounts are the keys, so the three must differ. Two equal ones would fall together, and
    // the pages of the first would go unchecked.
    const amounts = { [sold]: [bea, target, report, customer], [owed]: [ada, customer], [commission]: [gil] }
    for (const [amount, pages] of Object.entries(amounts))
      for (const page of pages) await page.getByText(`${amount} IRR`).first().waitFor()
  }

  // The draft invoice has the tax that was accepted. A part of it comes by transfer.
  const books = bea.getByRole('region', { name: 'Private case finance references' })
  async function invoice(total: string) {
    await books.getByRole('button', { name: 'Create reviewed Odoo draft invoice' }).click()
    await choose(dialogOf(bea), 'Product and native unit', /Season pass/)
    await choose(dialogOf(bea), 'Tax', 'VAT 10%')
    await reviewAndConfirm(bea, 'Review this invoice', 'Create draft invoice')
    // The total picks the right draft, since the second invoice stands in the same list as the
    // first.
    const draft = books.getByRole('listitem').filter({ hasText: `Draft invoice ${total} IRR` })
    await draft.getByText('Original result confirmed').waitFor()
    // The last row of the table is the invoice that was just made; its result is awaited above so
    // that the row is there.
    return { draft, id: Number(odoo.tables['account.move']!.at(-1)!.id) }
  }
  /** The accountant notes at Odoo that money has come or gone. */
  async function book({ draft, id }: Awaited<ReturnType<typeof invoice>>, amount: number) {
    // This changes the books alone. The CRM takes it over when the reference is refreshed, and a
    // negative amount stands for money that went back.
    odoo.pay(id, amount)
    await draft.getByRole('button', { name: 'Refresh original invoice reference' }).click()
  }
  const first = await invoice('100,980,000')
  await book(first, 40_980_000)
  // Of 100,980,000, the 40,980,000 received leave 60,000,000 to pay. The commission follows the
  // money: 5 % of 40,980,000 is 2,049,000.
  await expectEverywhere('100,980,000', '60,000,000', '2,049,000')

  // She pays the rest online.
  await ada.getByRole('button', { name: 'Reserve payment' }).click()
  await confirm(ada, 'Reserve reviewed payment')
  await ada.getByRole('button', { name: 'Create payment link' }).click()
  await una.goto((await ada.getByRole('link', { name: 'Open original payment link' }).getAttribute('href'))!)
  // The link asks for exactly what was left after the transfer.
  await una.getByText('60,000,000').waitFor()
  await una.getByRole('button', { name: 'Go to payment' }).click()
  await una.getByRole('button', { name: 'Pay', exact: true }).click()
  await una.getByRole('heading', { name: 'Thank you, it is paid' }).waitFor()
  await books.getByText('Verified payment').waitFor() // before accounting knows of it
  await book(first, 60_000_000)
  // Now all 100,980,000 have come, of which 5 % are 5,049,000. Gil's page still shows the
  // proposals and has to change by itself.
  await gil.getByText('5,049,000 IRR').waitFor()

  // She wants thirty more: an amendment adds them, and an invoice of their own.
  await offer.getByRole('button', { name: 'More' }).click()
  await bea.getByRole('menuitem', { name: 'Amend' }).click()
  // Discount and price stay: 150 × 900,000 less 15 % is 114,750,000, and with 10 % tax
  // 126,225,000.
  await confirm(bea, 'Save quotation', { Quantity: '150' })
  await approveAndIssue('Thirty more')
  await bea
    .getByRole('region', { name: /^Pricing/ })
    .getByRole('button', { name: 'More' })
    .click()
  // This time Bea records the acceptance herself, with evidence, instead of sending a link.
  await bea.getByRole('menuitem', { name: 'Customer has accepted' }).click()
  await confirm(bea, 'Customer has accepted', { Evidence: 'By telephone' })
  await bea.getByRole('link', { name: 'Passes' }).first().click()
  await bea.getByRole('button', { name: 'Use the accepted total' }).click()
  // The new invoice has just the difference: 126,225,000 − 100,980,000 = 25,245,000. With 0,
  // nothing is paid and the reference is merely refreshed.
  await book(await invoice('25,245,000'), 0)
  // More is sold and more is owed, but the commission stays at 5,049,000, as no further money has
  // come.
  await expectEverywhere('126,225,000', '25,245,000', '5,049,000')

  // What she has paid online goes back.
  await open(ada, 'Market workflows')
  await ada.getByRole('button', { name: /Linden/ }).click()
  await ada.getByRole('button', { name: 'Request full refund' }).click()
  await confirm(ada, 'Refund payment')
  // The refund is only requested here; the amounts change when the accountant has booked it below.
  await ada.getByText('Refund requested').first().waitFor()
  await book(first, -60_000_000)
  // Of the payments, 40,980,000 remain, so 126,225,000 − 40,980,000 = 85,245,000 is owed and the
  // commission falls back to 2,049,000. What was sold stays the same.
  await expectEverywhere('126,225,000', '85,245,000', '2,049,000')
}, 600_000) // all of it is one road
