// The rooms that bring controls and kinds of screen: each registers its own when it is imported.
import '@/controls'
import '@/dataview'
import '@/forms'
import '@/indicators'
import '@/pages'
