/*
 * Shows the assistant as a panel beside the page or, on phones and over dialogs, as a sheet on
 * top. Orlek builds one conversation object from the request and gives it to the message list, the
 * composer and the slots, which ask and show answers through it. Talk joins stored messages with
 * those asked or shown here, and works out from them whether a question is still waiting, has
 * failed or can be asked again. Session ids tie these parts together: changing the session starts
 * Talk and Composer afresh.
 */
import './Orlek.css'
import { type KeyboardEvent, useEffect, useMemo, useState } from 'react'
import { ask, takeBack, useAsked } from '#client/assistant/conversation/asking.ts'
import { AssistantMessageBubble } from '#client/assistant/conversation/AssistantMessageBubble.tsx'
import { Composer } from '#client/assistant/conversation/Composer.tsx'
import { useText } from '#client/assistant/conversation/copy.ts'
import {
  type AssistantMessage,
  assistantMessageFromRun,
  bareId,
  mergeAssistantMessages,
} from '#client/assistant/conversation/messages.ts'
import { Sessions } from '#client/assistant/conversation/Sessions.tsx'
import { useStartedCall } from '#client/assistant/conversation/useStartedCall.ts'
import { openOrlekControls } from '#client/assistant/settings/openOrlekControls.ts'
import { closeOrlek as close, newSession, type OpenOrlek, openSession } from '#client/assistant/shared/openOrlek.ts'
import type { OrlekConversation } from '#client/assistant/shared/OrlekConversation.ts'
import { OrlekMark } from '#client/assistant/shared/OrlekMark.tsx'
import { useRecords } from '#client/core/data/useRecords.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { Slot } from '#client/ui/frame/Slot.tsx'
import { RiridaHistory } from '#client/ui/icons/RiridaHistory.ts'
import { RiridaMessagePlus } from '#client/ui/icons/RiridaMessagePlus.ts'
import { RiridaSliders } from '#client/ui/icons/RiridaSliders.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { CloseGlyph } from '#client/ui/kit/glyphs.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { SideSheet, SideSheetContent } from '#client/ui/kit/SideSheet.tsx'
import { Spinner } from '#client/ui/loaders/Spinner.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { usePhoneLayout } from '#client/ui/viewport/usePhoneLayout.ts'
import type { AssistantProposal, AssistantRun } from '#common/assistant/runs.ts'

/** The same in every language. */
const NAME = 'Orlek'
/** So long a question may be under way elsewhere, such as in another tab. */
const PATIENCE_MS = 130_000

interface OrlekProps {
  workspaceId: string
  request: OpenOrlek
}

/** The assistant, beside the page that people are on. */
export default function Orlek({ workspaceId, request }: OrlekProps) {
  const t = useText()
  const { language } = useLanguage()
  const isPhone = usePhoneLayout()
  // Taken during the first render, before the composer moves the focus into its field in an
  // effect. Later it would be too late to know where the person was.
  const [origin] = useState(() => document.activeElement)
  useEffect(
    () => () => {
      // Whoever has come by keyboard goes on where they were.
      if (document.activeElement === document.body && origin instanceof HTMLElement) origin.focus()
    },
    [origin],
  )
  const [isInHistory, setIsInHistory] = useState(false)
  // Set by a proposal card in Talk and passed on in the conversation, so that the slots can learn
  // of it.
  const [confirmed, setConfirmed] = useState<AssistantProposal>()
  // Each message is kept with its session, and only those of the current session reach Talk.
  // Switching away and back therefore does not lose them.
  const [shown, setShown] = useState<{ session: string; message: AssistantMessage }[]>([])
  const { context, prompt, voice, session: sessionId, isOverDialog } = request

  const joinStarted = useStartedCall()
  // Memoized so that the object changes only when something in it does. A new dependency has to be
  // added to the list below, or ask would go on using old values.
  const conversation = useMemo(
    (): OrlekConversation => ({
      workspaceId,
      sessionId,
      context,
      wantsVoice: voice,
      confirmed,
      // Every question gets a new id here. Talk relies on it to match the answer, and to repeat a
      // failed question under the same id.
      ask: (text, surface = 'text') =>
        ask(
          {
            id: crypto.randomUUID(),
            workspace_id: workspaceId,
            session_id: sessionId,
            text,
            context,
            language,
            surface,
          },
          joinStarted,
        ),
      show: (run: AssistantRun) =>
        setShown(known => {
          const message = assistantMessageFromRun(run)
          // A run shown again replaces its earlier message and moves to the end, so one id is
          // never there twice.
          return [...known.filter(each => each.message.id !== message.id), { session: sessionId, message }]
        }),
    }),
    [workspaceId, sessionId, context, voice, confirmed, language, joinStarted],
  )

  // Also leaves the history, so that the chosen or new conversation is visible at once.
  const open = (session: string) => {
    openSession(session)
    setIsInHistory(false)
  }
  const leave = (event: KeyboardEvent) => {
    // If something inside the panel has already used Escape, for instance to close a menu, the
    // panel stays open.
    if (event.key !== 'Escape' || event.defaultPrevented) return
    // Marks the key as used, so that handlers further out can apply the same check.
    event.preventDefault()
    close()
  }
  // A phone's way back closes it, too.
  const isLayer = isOverDialog || isPhone
  // A sheet is a dialog and takes its title element; the panel beside the page is none and gets a
  // plain heading.
  const Title = isLayer ? DialogTitle : 'h2'
  // Shared by both frames. The keys contain the session, so a change of session discards the state
  // of Talk and Composer, and their prefixes keep the two siblings from having the same key. Links
  // close the assistant only when it lies over the page they lead to.
  const content = (
    <>
      <header className="orlek-head">
        <OrlekMark className="size-[24px]" />
        <Title>{NAME}</Title>
        <RiridaIconButton label={t('New conversation')} onClick={() => open(newSession())}>
          <RiridaMessagePlus size={18} />
        </RiridaIconButton>
        <RiridaIconButton
          label={t('Earlier conversations')}
          aria-pressed={isInHistory}
          onClick={() => setIsInHistory(now => !now)}
        >
          <RiridaHistory size={18} />
        </RiridaIconButton>
        <RiridaIconButton label={t('Controls')} onClick={() => openOrlekControls()}>
          <RiridaSliders size={18} />
        </RiridaIconButton>
        <RiridaIconButton label={t('Close')} onClick={close}>
          <CloseGlyph />
        </RiridaIconButton>
      </header>
      {isInHistory ? (
        <Sessions current={sessionId} open={open} />
      ) : (
        <>
          {context.type === 'call' && <Slot name="OrlekMeeting" with={conversation} />}
          <Talk
            key={`said ${sessionId}`}
            conversation={conversation}
            shown={shown.flatMap(({ session, message }) => (session === sessionId ? message : []))}
            onLeave={isLayer ? close : undefined}
            onConfirmed={setConfirmed}
          />
          <Composer key={`written ${sessionId}`} conversation={conversation} prompt={prompt} />
        </>
      )}
    </>
  )
  const label = t('Conversation with Orlek')
  if (isLayer)
    return (
      <SideSheet open onOpenChange={close}>
        <SideSheetContent
          className="orlek-sheet"
          hideCloseButton
          savesItself
          aria-label={label}
          aria-describedby={undefined}
        >
          {content}
        </SideSheetContent>
      </SideSheet>
    )
  // Beside the page there is no dialog to handle Escape, so the panel listens for it itself.
  return (
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions -- Escape closes it from anywhere within
    <aside className="orlek" aria-label={label} onKeyDown={leave}>
      {content}
    </aside>
  )
}

interface TalkProps {
  conversation: OrlekConversation
  shown: readonly AssistantMessage[]
  onLeave?: () => void
  onConfirmed: (proposal: AssistantProposal) => void
}

/** What was said, with what is on its way or has failed. */
function Talk({ conversation, shown, onLeave, onConfirmed }: TalkProps) {
  const t = useText()
  const { sessionId, context, workspaceId } = conversation
  const { language } = useLanguage()
  // Fifty messages at a time; the button at the top loads more.
  const search = { query: { assistant_session_id: sessionId }, limit: 50 }
  const { records, hasMore, loadMore, isLoading, error, reload } = useRecords('AssistantMessage', search)
  const asked = useAsked(sessionId)
  // Turned round for reading from top to bottom. toReversed makes a copy, so the records of the
  // hook stay as they are.
  const stored = useMemo(() => records.toReversed(), [records])
  // Each question asked from here is followed by its answer, if that has come. This shows a
  // question before it is among the stored messages.
  const fresh = asked.flatMap(({ id, text, answer }): AssistantMessage[] => [
    { id, role: 'user', text },
    ...(answer ? [assistantMessageFromRun(answer)] : []),
  ])
  const messages = mergeAssistantMessages(stored, [...fresh, ...shown])
  const isCall = context.type === 'call'

  // An answer belongs to the question whose id equals its bareId: a question q1 is answered once
  // an assistant message with the bare id q1 is there.
  const answered = new Set(messages.filter(({ role }) => role === 'assistant').map(bareId))
  // Whoever asks twice in a row hears of both. What has gone unanswered long ago is left alone.
  const open = messages.findLast(
    ({ id, role }, at) =>
      role === 'user' && !answered.has(id) && (at === messages.length - 1 || asked.some(each => each.id === id)),
  )
  // Present if the open question was asked from here, in which case its progress and its problem
  // are known.
  const own = asked.find(({ id }) => id === open?.id)
  // The stored form of the same question, which gives its time and its context.
  const question = stored.find(({ id }) => id === open?.id)
  const isElsewhere = useIsRecent(question?.created_date)
  // A question of our own waits until it has a problem, however long that takes. One from
  // elsewhere reports nothing here, so its age decides. When neither holds, the notice with the
  // retry appears, though not while messages are loading, since the answer may be among them.
  const isThinking = !!open && (own ? !own.problem : isElsewhere)
  const joinStarted = useStartedCall()
  // Asks under the same id, so the answer is matched to the question already shown and no second
  // one appears. The context is the one it was first asked with, if known; the current one serves
  // only as a last resort.
  const again = () =>
    open &&
    void ask(
      {
        id: open.id,
        workspace_id: workspaceId,
        session_id: sessionId,
        text: open.text,
        context: own?.context ?? question?.context ?? context,
        language,
      },
      joinStarted,
    )
  // An answer takes the context of the message before it, if that is stored. The first message has
  // none before it and falls back to the context of the conversation.
  const sourceOf = (at: number) => stored.find(({ id }) => id === messages[at - 1]?.id)?.context ?? context

  return (
    <div className="orlek-talk" role="log" tabIndex={-1} aria-live="polite" aria-busy={isThinking}>
      <div className="orlek-talk-content">
        {hasMore && (
          <Button type="button" variant="link" onClick={loadMore}>
            {t('Show earlier messages')}
          </Button>
        )}
        {!messages.length &&
          (isLoading ? null : error ? (
            <UnreadRecords error={error} reload={reload} />
          ) : (
            <Start conversation={conversation} />
          ))}
        {messages.map((message, at) => {
          // An answer with neither text nor proposal is shown as stopped. For any other message
          // the child is false, and the bubble shows its text.
          const isStopped = message.role === 'assistant' && !message.text && !message.proposal_id && !message.proposal
          return (
            <AssistantMessageBubble
              key={`${message.role} ${bareId(message)}`} // an answer that has just arrived is called like its question
              message={message}
              workspaceId={workspaceId}
              speaker={isCall ? (message.role === 'user' ? t('You') : NAME) : undefined}
              source={sourceOf(at)}
              onLeave={onLeave}
              onConfirmed={onConfirmed}
            >
              {isStopped && <p className="orlek-note">{t('Stopped')}</p>}
            </AssistantMessageBubble>
          )
        })}
        {isThinking && (
          <p className="orlek-thinking">
            <Spinner aria-hidden />
            {t('Orlek is thinking…')}
            <Button
              type="button"
              variant="link"
              onClick={({ currentTarget }) => {
                // This button goes, and whoever has come by keyboard stays here.
                currentTarget.closest<HTMLElement>('.orlek-talk')?.focus({ preventScroll: true })
                void attempt(() => takeBack(open.id), { failed: t('Orlek could not be stopped') })
              }}
            >
              {t('Stop')}
            </Button>
          </p>
        )}
        {open && !isThinking && !isLoading && (
          <Notice tone="danger" onRetry={again}>
            {own?.problem ? localizeUiError(own.problem) : t('This was not answered.')}
          </Notice>
        )}
      </div>
    </div>
  )
}

/** Whether this was so short a time ago that an answer may still come. */
function useIsRecent(instant: string | undefined) {
  // Remembers which instant has run out and not merely that one has. A new question is therefore
  // recent at once, without a reset.
  const [over, setOver] = useState<string>()
  useEffect(() => {
    if (!instant) return
    // The time that remains: a question from 30 seconds ago has 130,000 - 30,000 = 100,000 ms
    // left.
    const left = Date.parse(instant) + PATIENCE_MS - Date.now()
    // For an old question the remainder is negative and becomes 0, so it counts as recent only
    // until the timer fires right after the first render.
    const timer = setTimeout(() => setOver(instant), Math.max(left, 0))
    // Stops the timer of the previous question when the instant changes or the component goes.
    return () => clearTimeout(timer)
  }, [instant])
  return !!instant && over !== instant
}

/** Says what it is good for, with three ways to begin. */
function Start({ conversation }: { conversation: OrlekConversation }) {
  const t = useText()
  // The translated label is also the question: a click sends it as it stands, without passing
  // through the composer or its draft.
  const prompts = [t('Summarize what needs my attention'), t('What work involves me?'), t('Prepare today’s priorities')]
  return (
    <div className="orlek-start">
      <OrlekMark className="size-[40px]" />
      <p>{t('Ask about your work, or say what should be done.')}</p>
      <p className="text-muted">{t('Orlek changes nothing before you have confirmed it.')}</p>
      {prompts.map(prompt => (
        <Button key={prompt} type="button" variant="outline" onClick={() => void conversation.ask(prompt)}>
          {prompt}
        </Button>
      ))}
    </div>
  )
}
