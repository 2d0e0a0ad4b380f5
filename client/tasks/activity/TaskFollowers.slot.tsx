import './Activity.css'
import { useId, useMemo, useState } from 'react'
import { usePeople } from '#client/chat/shared/usePeople.ts'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { ActivityFilter } from '#client/tasks/activity/ActivityFilter.tsx'
import { ActivitySearch } from '#client/tasks/activity/ActivitySearch.tsx'
import { useText } from '#client/tasks/activity/copy.ts'
import { type SubtaskQuestion, useFollowers } from '#client/tasks/activity/useFollowers.ts'
import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'
import { useWhyAlone } from '#client/tasks/shared/useWhyAlone.ts'
import { RiridaBellOff } from '#client/ui/icons/RiridaBellOff.ts'
import { RiridaNotifications } from '#client/ui/icons/RiridaNotifications.ts'
import { RiridaUserPlus } from '#client/ui/icons/RiridaUserPlus.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Chip } from '#client/ui/kit/Chip.tsx'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '#client/ui/kit/Dialog.tsx'
import { CheckGlyph } from '#client/ui/kit/glyphs.tsx'
import { Popover, PopoverContent, PopoverTrigger } from '#client/ui/kit/Popover.tsx'
import { PeopleOptionList } from '#client/ui/people/PeopleOptionList.tsx'
import { Face } from '#client/ui/people/PersonAvatar.tsx'
import { toProfiles } from '#client/ui/people/personProfile.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { formatNumber } from '#common/core/text/numbers.ts'
import { isEmailAddress, normalizeMemberEmail } from '#common/people/memberEmails.ts'

/** Who hears of what happens to the task. Everybody decides for themselves, and whoever edits the task for others too. */
export default function TaskFollowers() {
  const t = useText()
  const { task, capabilities } = useTaskDetail()
  const people = usePeople(task)
  const { language } = useLanguage()
  const { followers, isFollowing, question, ...following } = useFollowers()
  return (
    <>
      <ActivitySearch />
      <ActivityFilter />
      <Popover>
        <PopoverTrigger>
          <Chip title={t('Followers')} className="task-followers">
            <span className="sr-only">{`${t('Followers')}${t(', ')}${formatNumber(followers.length, language)}: `}</span>
            <span aria-hidden className="flex">
              {followers.slice(0, 3).map(email => (
                <Face key={email} name={people(email).name} src={people(email).avatar_url} size={20} />
              ))}
            </span>
            {followers.length > 3 && <span aria-hidden>{formatNumber(followers.length, language)}</span>}
            <RiridaNotifications size={14} />
            {isFollowing ? t('Following') : t('Follow')}
          </Chip>
        </PopoverTrigger>
        <PopoverContent align="end" aria-label={t('Followers')} className="task-followers-menu">
          {[true, false].map(isOn => (
            <button
              key={String(isOn)}
              type="button"
              aria-pressed={isFollowing === isOn}
              disabled={!capabilities.canFollow || !!following.updating}
              className="rd-menu-item"
              onClick={() => void following.change(following.own, isOn)}
            >
              {isOn ? <RiridaNotifications /> : <RiridaBellOff />}
              <span className="task-followers-choice">
                {isOn ? t('Follow') : t('Do not follow')}
                <small>
                  {isOn ? t('You hear of comments and changes') : t('You only hear of what mentions you or is yours')}
                </small>
              </span>
              {isFollowing === isOn && <CheckGlyph className="rd-menu-mark" />}
            </button>
          ))}
          {capabilities.canEdit ? (
            <Chooser followers={followers} {...following} />
          ) : (
            <FollowerList followers={followers} own={following.own} />
          )}
        </PopoverContent>
      </Popover>
      {question && <AskForSubtasks {...question} />}
    </>
  )
}

type Following = Pick<ReturnType<typeof useFollowers>, 'followers' | 'own' | 'updating' | 'change'>

function Chooser({ followers, own, updating, change }: Following) {
  const t = useText()
  const { task, capabilities } = useTaskDetail()
  const people = usePeople(task)
  const { members } = useMemberDirectory(task.workspace_id ?? undefined)
  const profiles = useMemo(() => toProfiles(members), [members])
  const others = profiles.filter(({ email }) => !followers.includes(email))
  const { may } = useWorkspaceAccess()
  const whyAlone = useWhyAlone()
  const [search, setSearch] = useState('')
  const typed = normalizeMemberEmail(search)
  const isKnown = followers.includes(typed) || members.some(({ email }) => email === typed)
  const mayInvite =
    capabilities.canShare &&
    (may('invite_guests') || may('members.manage') || may('roles.manage')) &&
    !task.personal_list
  const guest = mayInvite && !isKnown && isEmailAddress(typed) ? typed : undefined
  function invite() {
    setSearch('')
    void change(guest!, true, { isInvited: true })
  }
  return (
    <PeopleOptionList
      selectedProfiles={followers.map(email => {
        const { name, avatar_url } = people(email)
        return { email, name, avatar_url: avatar_url ?? '' }
      })}
      sections={[{ key: 'workspace', label: t('People'), profiles: others }]}
      selectedEmails={followers}
      currentUserEmail={own}
      whyAlone={whyAlone(task)}
      updatingEmail={updating}
      onToggle={(email, isOn) => void change(email, isOn)}
      searchValue={search}
      onSearchChange={setSearch}
      fallbackValue={guest}
      onFallback={invite}
      navigation={
        guest && (
          <button type="button" className="rd-menu-item people-list-option h-auto py-sm text-start" onClick={invite}>
            <RiridaUserPlus size={16} className="flex-none" />
            <bdi className="min-w-0 wrap-anywhere">{t('Invite {0} as a guest', guest)}</bdi>
          </button>
        )
      }
      labels={{ selected: t('Followers'), noMatches: t('No members found.') }}
    />
  )
}

function FollowerList({ followers, own }: Pick<Following, 'followers' | 'own'>) {
  const t = useText()
  const { task } = useTaskDetail()
  const people = usePeople(task)
  const title = useId()
  return (
    <>
      <p id={title} className="rd-menu-title">
        {followers.length === 1 ? t('1 follower') : t('{0} followers', followers.length)}
      </p>
      <ul aria-labelledby={title} className="task-followers-list">
        {followers.map(email => (
          <li key={email}>
            <Face name={people(email).name} src={people(email).avatar_url} size={28} />
            <span className="task-followers-choice">
              <bdi>{email === own ? t('Me') : people(email).name}</bdi>
              <small>
                <bdi>{email}</bdi>
              </small>
            </span>
          </li>
        ))}
      </ul>
    </>
  )
}

function AskForSubtasks({ email, isOn, answer }: SubtaskQuestion) {
  const t = useText()
  const { task } = useTaskDetail()
  const { name } = usePeople(task)(email)
  const count = task.subtask_count ?? 0
  return (
    <Dialog open onOpenChange={() => answer(null)}>
      <DialogContent>
        <DialogHeader icon={<RiridaNotifications size={16} />}>
          <DialogTitle>{t('Subtasks too?')}</DialogTitle>
          <DialogDescription>
            {isOn
              ? t('This task has subtasks ({0}). {1} can follow them all.', count, name)
              : t('This task has subtasks ({0}). {1} can stop following them all.', count, name)}
          </DialogDescription>
        </DialogHeader>
        <DialogFooter>
          <Button variant="ghost" onClick={() => answer(null)}>
            {t('Cancel')}
          </Button>
          <Button variant="outline" onClick={() => answer(true)}>
            {t('With subtasks')}
          </Button>
          <Button onClick={() => answer(false)}>{t('Only this task')}</Button>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  )
}
