/** What has begun a run. It decides when the script may lead away from its form. */
export type Cause = Opening | RowsChange | Event | BeforeSave | AfterSave

/** The form opens, and with it begin the variables of its texts. */
export interface Opening {
  is: 'opening'
  /** Changes that the texts call for: they wait until the form has its handlers. */
  called?: (() => void)[]
}

/** Rows have come or gone, or one has changed: the load text runs again. */
interface RowsChange {
  is: 'rowsChange'
}

/** Something has happened in the form for which a script has defined a function. */
interface Event {
  is: 'event'
}

/** The script decides whether the form is saved. */
export interface BeforeSave {
  is: 'beforeSave'
  /** `asking`: the script has let the save go on, and what it has asked is still to be answered. */
  verdict: 'none' | 'asking' | 'given'
  /** Where the script has led to. That comes after the save, or once it is refused. */
  led: (() => void)[]
}

/** The record is saved. */
interface AfterSave {
  is: 'afterSave'
  /** Questions that the script has asked, and the work of their answers: the form is not left before. */
  following: Promise<unknown>[]
}
