/*
 * Lets a customer pay through a link, and tells them what came of it when the gateway sends them
 * back. `Payment` reads the checkout by its token, and while the outcome is open it asks again on
 * a timer, up to a limit. It hands the result to `Sheet`, which picks words and controls by state:
 * `GoToPayment` leads to the gateway, `Receipt` shows what was paid. The query in the address
 * decides how to ask and what to show meanwhile, but the state comes from the server.
 */
import '#client/crm/payments/checkout.css'
import { type ReactNode, useEffect, useState } from 'react'
import { useSearchParams } from 'react-router'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { refusalStatus } from '#client/core/http/requestErrors.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/payments/checkoutCopy.ts'
import { openCheckout, readCheckout, settleCheckout } from '#client/crm/payments/data.ts'
import { OfficialNumber } from '#client/office/shared/OfficialNumber.tsx'
import { Brand } from '#client/ui/Brand.tsx'
import { WorkspaceMark } from '#client/ui/icons/entities/WorkspaceMark.tsx'
import { RiridaCheck } from '#client/ui/icons/RiridaCheck.ts'
import { RiridaCopy } from '#client/ui/icons/RiridaCopy.ts'
import { RiridaLock } from '#client/ui/icons/RiridaLock.ts'
import { RiridaWarning } from '#client/ui/icons/RiridaWarning.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { IconTile } from '#client/ui/kit/IconTile.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { LockedDrawing } from '#client/ui/kit/troubleDrawings.tsx'
import { Spinner } from '#client/ui/loaders/Spinner.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { LanguagePicker } from '#client/ui/text/LanguagePicker.tsx'
import { writeClipboardText } from '#client/ui/text/writeClipboardText.ts'
import { formatNumber } from '#common/core/text/numbers.ts'
import type { Checkout } from '#common/crm/payments/functions.ts'

/** The gateway knows of a payment a moment after it has sent the payer back. */
const MOST_CHECKS = 10
/**
 * Ten checks with this pause are about 30 seconds of waiting. Somebody who has just returned gets
 * the first one at once, which leaves nine pauses, or 27 seconds. The time the requests take comes
 * on top.
 */
const PAUSE_MS = 3000

/** Where the link to a payment leads, and where the gateway sends people back. */
export default function CrmCheckout({ token }: { token: string }) {
  const { language, setLanguage } = useLanguage()
  // The key makes another token start afresh. Without it the count of checks from one payment
  // would be carried over to the next.
  return (
    <main className="checkout">
      <Payment key={token} token={token} />
      <footer>
        <Brand />
        <LanguagePicker language={language} onChange={setLanguage} />
      </footer>
    </main>
  )
}

function Payment({ token }: { token: string }) {
  const t = useText()
  const [address] = useSearchParams()
  // It says where to look, and proves nothing.
  const hasReturned = address.has('Authority')
  // Says only what the address claims. It makes the page wait longer and softens the words of an
  // ended payment, but never shows one as paid.
  const mayHavePaid = address.get('Status') === 'OK'
  // `show` puts an answer from the timer in place of the one that was read, so a check doesn't
  // pass through the loading view. `refresh` is handed down for a payment that was refused.
  const { answer, error, reload, refresh, show } = useAnswer(() => readCheckout({ token }))
  // Counts finished checks, failed ones too. It limits the asking and also sets off the next
  // round, as the effect depends on it.
  const [checks, setChecks] = useState(0)
  // The gateway can take long to answer: until it has, they see what they have paid for.
  const isChecking =
    answer?.state === 'CHECKING' || (answer?.state === 'OPEN' && (mayHavePaid || (hasReturned && !checks)))
  // An OPEN payment with Status OK is asked about until its state changes or ten checks are done.
  // Back with another Status, one check is enough: `checks` becomes 1, `isChecking` turns false,
  // and the page offers the payment again. CHECKING from the server is followed in either case.
  // Someone who opens the link for the first time has no `Authority`, so an OPEN payment isn't
  // polled.
  const isAtIt = isChecking && checks < MOST_CHECKS
  // Each run sets one timer for one check. The new count then runs the effect again, so the next
  // pause starts after the answer and two checks don't overlap.
  useEffect(() => {
    if (!isAtIt) return
    let isHere = true
    async function check() {
      // Somebody back from the gateway has the payment settled; others just have it read. A failed
      // call becomes undefined here instead of an unhandled rejection.
      const next = await (hasReturned ? settleCheckout : readCheckout)({ token }).catch(() => {}) // it is asked again
      // The cleanup has run by now if the page was left or the effect started over. A late answer
      // is then dropped, and can't overwrite a newer one.
      if (!isHere) return
      // Has to happen after a failure as well. Otherwise nothing the effect depends on would
      // change, and the checks would stop at the first lost connection.
      setChecks(count => count + 1)
      // After a failed check the last good answer stays on screen.
      if (next) show({ answer: next })
    }
    // The first check after coming back doesn't wait, since the payer is looking for the result.
    // The later ones, and those of a page that was opened directly, come after the pause.
    const timer = setTimeout(() => void check(), hasReturned && !checks ? 0 : PAUSE_MS)
    return () => {
      isHere = false
      clearTimeout(timer)
    }
  }, [isAtIt, checks, hasReturned, token, show])

  // Stands before the test for an answer, because a 404 has none: the general view would offer a
  // retry for a link that doesn't exist.
  if (refusalStatus(error) === 404)
    return (
      <AppEmptyState
        illustration={<LockedDrawing />}
        title={t('This link does not work')}
        description={t('Whoever has sent you the link can tell you more.')}
      />
    )
  if (!answer) return <UnreadRecords error={(error as Error) ?? null} reload={reload} />
  // Shows CHECKING over an OPEN payment while it is being asked about, which keeps the pay button
  // away from someone who may just have paid. After the last check the state from the server shows
  // again, whatever it is.
  const checkout = isAtIt ? { ...answer, state: 'CHECKING' as const } : answer
  return <Sheet token={token} checkout={checkout} mayHavePaid={mayHavePaid} onRefused={refresh} />
}

interface SheetProps {
  token: string
  checkout: Checkout
  mayHavePaid: boolean
  /** What they see may hold no more. */
  onRefused: () => void
}

/**
 * Draws the one sheet that all states share. The texts come from a table, and the part below them
 * depends on the state: a spinner, a receipt or the way to the gateway.
 */
function Sheet({ token, checkout, mayHavePaid, onRefused }: SheetProps) {
  const t = useText()
  const { language } = useLanguage()
  const { workspace, purpose, label, amount, state, numbers } = checkout
  const name = purpose === 'INVOICE' ? t('Invoice {0}', label) : label
  // OPEN has no entry on purpose of the fallback below: there is nothing to report yet, so the
  // payment's own name becomes the title. OFF speaks of answers only for a form, and ENDED doesn't
  // send people for a new link when they may have paid already.
  const says: { [State in Checkout['state']]?: [title: string, more?: string, sign?: ReactNode] } = {
    FAILED: [
      t('The payment didn’t go through'),
      t('If your bank shows it, the money comes back by itself.'),
      <IconTile key="sign" icon={RiridaWarning} tone="danger" />,
    ],
    CHECKING: [
      t('Checking your payment…'),
      t('This takes a few seconds. You may close the page: we will know all the same.'),
    ],
    PAID: [t('Thank you, it is paid'), undefined, <IconTile key="sign" icon={RiridaCheck} tone="success" />],
    OFF: [
      t('Online payment is off'),
      purpose === 'FORM'
        ? t('Your answers have arrived. You can pay here once it is on again.')
        : t('You can pay here once it is on again.'),
    ],
    RETURNED: [t('The money goes back to you'), t('When it arrives is up to your bank.')],
    ENDED: [
      t('This can not be paid any more'),
      mayHavePaid
        ? t('If your bank shows it, the money comes back by itself.')
        : t('Ask {0} for a new link if you still owe it.', workspace),
    ],
  }
  // For OPEN the empty list leaves `title` undefined, and the default puts the name there. The
  // same name is then left out further down, where it would stand a second time.
  const [title = name, more, sign] = says[state] ?? []
  // `amount` is a string in rials, and ten rials are one toman. '1250000' ends in 0 and is also
  // shown as 125000 toman, grouped as the language does it. '1234' would give a fraction, so the
  // toman line is left out.
  return (
    <section className="checkout-sheet" aria-live="polite">
      <p className="checkout-who">
        <WorkspaceMark workspace={{ name: workspace }} />
        <bdi>{workspace}</bdi>
      </p>
      {sign}
      <h1>
        <bdi>{title}</bdi>
      </h1>
      {more && <p className="checkout-say">{more}</p>}
      <div>
        {title !== name && (
          <p className="text-muted">
            <bdi>{name}</bdi>
          </p>
        )}
        <p className="checkout-sum">
          <b>
            <bdi>{formatNumber(Number(amount), language)}</bdi>
          </b>
          {t('rials')}
        </p>
        {amount.endsWith('0') && (
          <p className="text-muted">{t('{0} toman', formatNumber(Number(amount) / 10, language))}</p>
        )}
      </div>
      {!!numbers?.length && (
        <p className="text-muted">
          {t('Your number:')} <OfficialNumber>{numbers.join(' · ')}</OfficialNumber>
        </p>
      )}
      {state === 'CHECKING' && <Spinner />}
      {state === 'PAID' && <Receipt {...checkout} />}
      {(state === 'OPEN' || state === 'FAILED') && (
        <GoToPayment token={token} checkout={checkout} onRefused={onRefused} />
      )}
    </section>
  )
}

/**
 * Sends the payer to the gateway, for a first try as well as after a failed one. It is mounted for
 * OPEN and FAILED alone, so a change to another state takes the button away.
 */
function GoToPayment({ token, checkout, onRefused }: Omit<SheetProps, 'mayHavePaid'>) {
  const { workspace, amount, state } = checkout
  const t = useText()
  const [isBusy, setIsBusy] = useState(false)
  const [problem, setProblem] = useState<unknown>()
  // Asks for the address at the moment of the click and sends along the amount on screen, so the
  // server can tell which sum the payer agreed to.
  async function go() {
    setIsBusy(true)
    setProblem(undefined)
    try {
      // It stays busy until the gateway is there.
      window.location.assign((await openCheckout({ token, amount })).address)
    } catch (error) {
      // The error stays here while `onRefused` reads the payment again. If it turns out to be paid
      // or ended, the sheet changes and this part goes with its message.
      setProblem(error)
      setIsBusy(false)
      onRefused()
    }
  }
  // `persisted` is true when the browser brings the page back from its back/forward cache. The
  // state is then as it was on leaving, with `isBusy` still true, and the button would stay
  // blocked. A normal load starts with false anyway.
  useEffect(() => {
    // Whoever goes back from the gateway finds the page as they have left it.
    const wake = ({ persisted }: PageTransitionEvent) => persisted && setIsBusy(false)
    window.addEventListener('pageshow', wake)
    return () => window.removeEventListener('pageshow', wake)
  }, [])
  return (
    <>
      <ErrorNotice error={problem} />
      <Button size="lg" busy={isBusy} onClick={() => void go()}>
        {state === 'FAILED' ? t('Pay again') : t('Go to payment')}
      </Button>
      <p className="checkout-note">
        <RiridaLock size={14} aria-hidden />
        <span>{t('You pay at Zarinpal. {0} never sees your card.', workspace)}</span>
      </p>
    </>
  )
}

/**
 * Shows when the payment was made and, if there is one, the reference to quote. The reference runs
 * left to right in Persian too, so its characters keep their order.
 */
function Receipt({ paid_at, reference }: Checkout) {
  const t = useText()
  const { formatDate } = useDates()
  // Set once the clipboard has taken the text, so the check mark doesn't appear for a copy that
  // failed. It stays until the receipt is gone.
  const [isCopied, setIsCopied] = useState(false)
  return (
    <dl>
      <div>
        <dt>{t('Paid on')}</dt>
        <dd>{formatDate(paid_at, { dateStyle: 'medium', timeStyle: 'short' })}</dd>
      </div>
      {reference && (
        <div>
          <dt>{t('Reference')}</dt>
          <dd>
            <bdi dir="ltr">{reference}</bdi>
            <RiridaIconButton
              label={isCopied ? t('Copied') : t('Copy')}
              onClick={() => void writeClipboardText(reference).then(() => setIsCopied(true))}
            >
              {isCopied ? <RiridaCheck size={16} /> : <RiridaCopy size={16} />}
            </RiridaIconButton>
          </dd>
        </div>
      )}
    </dl>
  )
}
