import type { AttendanceSection } from '#client/attendance/shared/AttendanceSection.ts'

/** The leave of everybody, for HR and those who run the workspace. */
export default {
  key: 'records',
  title: ['Leave records', 'سوابق مرخصی', 'İzin kayıtları'],
  order: 50,
  isShown: ({ isHr, isOwner, canManageMembers }) => isHr || isOwner || canManageMembers,
  load: () => import('#client/attendance/leave/LeaveRecords.tsx'),
} satisfies AttendanceSection
