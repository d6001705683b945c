/** Attendance and places. */
export const attendanceForms = () => ({})
