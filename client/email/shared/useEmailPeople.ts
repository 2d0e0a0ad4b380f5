import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'

/** Those who can be given a mailbox: guests use no email here. */
export const useEmailPeople = () =>
  useMemberDirectory().colleagues.filter(({ is_intern, is_email_only }) => !is_intern || is_email_only)
