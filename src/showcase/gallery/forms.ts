import { RegisterW3 } from '@/themes'
import { copiesOf, formSample, record, sampleRows } from './entry'

const cover = 'news/4'
const boss = 'Ганзоригийн Болормаа'
const job = 'Борлуулалтын менежер'
const insert = { actiontype: 'insert' }
const yes = { labelshow: '1' }
/** The names of fields, in front of them. */
const labelled = (...names: string[]) => Object.fromEntries(names.map((name) => [name, yes]))
const icon = (iconname: string) => ({ iconname })
const hint = (placeholdername: string) => ({ placeholdername })

const urgencies = ['Нэн яаралтай', 'Чухал', 'Энгийн', 'Хойшлуулж болох']
const urgencyColours = ['#FF7E79', '#FF8E50', '#36C09A', '#FFB71E']
const lookupdata = Array.from({ length: 8 }, (_, index) => ({
  id: String(index),
  title: urgencies[index % 4],
  wfmstatuscolor: urgencyColours[index] ?? urgencyColours[0],
}))

const meetingFields = (third: string) =>
  `1 coverphoto file; 2 state label; 3 ${third}; 4 date label Огноо; 5 duration label Үргэлжилсэн`
const narrow = { columnwidth: '45' }
const half = { columnwidth: '50' }

/** Samples of forms, by the name of what they show. */
export const formSamples = () => ({
  BPtheme67: formSample(
    {
      title: 'Асуудлын дэлгэрэнгүй',
      widget: 'BPtheme67',
      fields:
        '1 coverphoto file; 2 state label; 3 accept button Дэмжих; 4 deny button Татгалзах; 5 result button Үр дүн; ' +
        '6 proimage file; 7 name label; 8 position label; 9 comment button',
      more: { comment: icon('comment-dots') },
    },
    record(
      'coverphoto state accept deny result comment proimage name position',
      cover,
      'Ажлын байрны чийдэнг LED болгох',
      '',
      '',
      '',
      '',
      'people/3',
      boss,
      job,
    ),
  ),
  BPtheme63: formSample(
    {
      title: 'Асуудлын дэлгэрэнгүй',
      widget: 'BPtheme63',
      fields: meetingFields('profilephoto file'),
      more: { date: narrow, duration: narrow },
    },
    record(
      'coverphoto state profilephoto date duration',
      cover,
      'Ажлын байрны чийдэнг LED болгох',
      'people/3',
      boss,
      job,
    ),
  ),
  BPtheme62: formSample(
    {
      title: 'Хурлын дэлгэрэнгүй',
      widget: 'BPtheme62',
      fields: meetingFields('name label'),
      more: { date: narrow, duration: narrow },
    },
    record(
      'coverphoto state name date duration',
      cover,
      'Ээлжит хурал',
      'Дархан салбарын нээлтийн бэлтгэл, хүргэлтийн хуваарь',
      '2026.12.24',
      '01:30',
    ),
  ),
  BPtheme61: formSample(
    {
      title: 'Шууд борлуулалт үүсгэх',
      widget: 'BPtheme61',
      fields:
        '1 coverphoto file; 2 state combo Төлөв; 3 billdate date Баримтын огноо; 4 partner combo Харилцагч; ' +
        '5 register string Регистрийн дугаар; 6 ttd string ТТД; 7 desc string; 8 isnuat combo НӨАТ тай эсэх; ' +
        '9 iscompany combo Байгууллага эсэх; 10 paymenttype combo Төлбөрийн хэлбэр; 11 delivery label Хүргэлт; 12 total label Нийт',
      more: {
        state: narrow,
        billdate: narrow,
        register: half,
        ttd: half,
        isnuat: half,
        iscompany: half,
        desc: hint('Тайлбар...'),
      },
    },
    record('coverphoto delivery total', cover, 'Үнэгүй', '48,000₮'),
  ),
  BPtheme44: formSample(
    {
      title: 'Profile',
      widget: 'BP_theme44',
      fields: '1 coverphoto file; 2 profileimage file; 3 username; 4 employeecode',
    },
    record('coverphoto profileimage username employeecode', cover, 'people/3', boss, '10118'),
  ),
  BPtheme42: formSample(
    {
      title: 'Profile',
      widget: 'BPtheme42',
      fields:
        '1 username; 2 editbutton button; 3 employeecode; 4 generaltext; - negj label Нэгж; - position label Албан тушаал; - type label Төрөл',
      more: { editbutton: icon('pencil'), negj: icon('calendar'), position: icon('globe'), type: icon('map') },
    },
    record('username editbutton employeecode negj position type', boss, '1', 'EMP0118', 'Борлуулалт', job, 'Үндсэн'),
  ),
  KnowledgeProfileIntro: formSample(
    {
      title: 'Profile /Knowledge/',
      fields: '1 username; 2 employeelevel; 3 employeerole; 4 employeedegree; 5 introduction text Танилцуулга',
    },
    record(
      'username employeelevel employeerole employeedegree introduction',
      boss,
      'Ахлах',
      'Сургагч багш',
      'Магистр',
      'Харилцагчтай ажиллах сургалтыг арван жил удирдаж байна.',
    ),
  ),
  KnowledgeProfile: formSample(
    {
      title: 'Profile /Knowledge/',
      fields:
        '1 headerbackgroundimage image; 2 heartbutton button; 3 profilepicture image; 4 username; 5 type; 6 outlook; 7 title; ' +
        '8 price; 9 information text Дэлгэрэнгүй; 10 session text Сургалтын хугацаа; ' +
        '11 expirationdate text Бүртгэл хаагдах огноо; 12 button button Бүртгүүлэх',
    },
    {
      ...record(
        'headerbackgroundimage heartbutton profilepicture username type',
        cover,
        '',
        'people/3',
        boss,
        'Борлуулалт',
      ),
      ...record('outlook title price', 'Танхим', 'Харилцагчтай ярилцах арван дүрэм', '120,000₮'),
      ...record(
        'information session expirationdate button',
        'Хоёр өдөр, өдөрт дөрвөн цаг.',
        '2027.01.11 – 2027.01.12',
        '2027.01.05',
        '',
      ),
    },
  ),
  ParkingOut: formSample(
    {
      title: 'Машины зогсоол ',
      widget: 'ParkingOut',
      fields:
        '1 backgroundpic image; 2 platenumber; 3 slotnumber; 4 parkingfee; 5 intime text Орсон цаг; ' +
        '6 currenttime text Одоогийн цаг; 7 parkedtime text Зогссон цаг; 8 payfee text Төлөх төлбөр; 9 button button Зогсоолоос гарах',
      more: labelled('backgroundpic', 'slotnumber', 'currenttime'),
    },
    {
      ...record(
        'backgroundpic platenumber slotnumber parkingfee',
        'news/2',
        '1234 УБА',
        'Төв зогсоол, B-118',
        '2,000₮',
      ),
      ...record('payfee parkedtime intime currenttime', '4,500₮', '02:15', '09:30 am', '11:45 am'),
    },
  ),
  CarNumberRegister: formSample(
    {
      title: 'Машины зогсоол',
      widget: 'CarNumberRegister',
      fields:
        '1 carnumber string Тээврийн хэрэгслийн дугаар; 2 save checkbox Дугаар хадгалах; - savebutton_sys button Хадгалах',
      more: {
        save: { valuefield: 'id', id: '1' },
        savebutton_sys: { paramname: 'savebutton_sys', defaultSave: '1', id: 0.418 },
      },
    },
    record('carnumber save', '', ''),
  ),
  TaskAdd: formSample(
    {
      title: 'Ажил нэмэх',
      widget: 'TaskAddW',
      fields:
        '1 description input; - workers group Гүйцэтгэх ажилтан; 1 workers.image image; 2 workers.name; 3 workers.position; ' +
        '4 enddate date Дуусах огноо; 5 status combo Төлөв',
      more: {
        description: hint('Тайлбар бичих...'),
        workers: { isshowadd: '1', tabname: '', dtlthemecode: 'DV_theme43' },
        status: { lookuptype: 'label', displayfield: 'title', valuefield: 'id', lookupdata },
      },
    },
    { description: '', workers: sampleRows('image name position', ['people/3', boss, job]) },
  ),
  Survey: formSample(
    {
      title: 'Survey /Process/',
      widget: 'Survey',
      fields:
        '1 headerimage image; 2 smalltitle; 3 description; 4 avatar image; 5 namedate; 6 orangebutton button; 7 paragraph; ' +
        '8 likedbutton button; 9 stackedemoji image; 10 commenticon button',
    },
    {
      ...record('headerimage avatar stackedemoji smalltitle', cover, 'people/3', 'people/5', 'Ажилтны судалгаа'),
      ...record('description namedate', 'Г. Болормаа: Ажлын орчин танд таалагддаг уу?', 'Болормаа • 2 цагийн өмнө'),
      ...record(
        'paragraph orangebutton likedbutton commenticon',
        'Таван асуулт, гурван минут. Хариулт нэргүй хадгалагдана.',
      ),
    },
  ),
  ParkingInLot: formSample(
    {
      title: 'Машины зогсоол ',
      widget: 'ParkingLot',
      fields: '1 backgroundpic image; 2 platenumber; 3 slotnumber; 4 parkingfee; 5 currenttime text Одоогийн цаг',
      more: labelled('backgroundpic', 'platenumber', 'slotnumber', 'parkingfee', 'currenttime'),
    },
    record(
      'backgroundpic platenumber slotnumber parkingfee currenttime',
      'news/2',
      '1234 УБА',
      'Төв зогсоол, B-118',
      '2,000₮',
      '09:30 AM',
    ),
  ),
  SalaryInfo: formSample(
    {
      title: 'SalaryInfo',
      widget: 'SalaryInfo',
      fields:
        '1 backgroundimage image; 3 givensalary text Гарт олгох; 4 estimatedsalary text Бодогдсон цалин; ' +
        '5 deduction text Суутгал; 6 additional text Нэмэгдэл',
    },
    record(
      'backgroundimage givensalary estimatedsalary deduction additional',
      '',
      '2,180,000₮',
      '2,720,000₮',
      '540,000₮',
      '320,000₮',
    ),
  ),
  PaymentSections: formSample(
    {
      title: 'Төлбөр төлөх ',
      widget: 'PaymentSection',
      fields:
        '1 headerimage image; 2 statusText; 3 statusSubText; 4 sendericon image; 5 senderName; 6 senderPnumber; ' +
        '7 downdirection image; 8 receivericon image; 9 receiverName; 10 receiverPnumber; 11 transactionFeeAmount text Шимтгэл; ' +
        '13 transactionValue text Гүйлгээний утга; 14 totalAmount; 15 backButton button Буцах; 16 saveBtn button Хадгалах',
    },
    {
      ...record(
        'headerimage statusText statusSubText iconname',
        'goods/box-2',
        'Баяр хүргэе',
        'Төлбөр төлөгдлөө',
        'angle-down',
      ),
      ...record('sendericon senderName senderPnumber', 'people/3', 'Г. Болормаа', '9911 2233'),
      ...record('receivericon receiverName receiverPnumber', 'people/5', 'Б. Эрдэнэ', '8800 1122'),
      ...record('transactionFee transactionFeeAmount', 'Шимтгэл', '100₮'),
      ...record('transactionValueTitle transactionValue totalAmount', 'Гүйлгээний утга', 'INV-2026/1188', '1,250,000₮'),
      ...record('backButton saveBtn', '1', '1'),
    },
  ),
  Vindication: formSample(
    {
      title: 'Нэхэмжлэх',
      widget: 'Vindication',
      fields: '1 background image; 2 status; 3 statusText; 4 statusSubText',
      more: labelled('background', 'status', 'statusText', 'statusSubText'),
    },
    record('background status statusSubText', '', 'Маргаантай', 'Алтан Говь Трейд ХХК'),
  ),
  ProfileFooter: formSample(
    {
      title: 'Profile Footer',
      widget: 'ProfileFooter',
      fields:
        '1 bankinfo; 2 cardaccount; 3 notif; 4 eshop switch Цахим дэлгүүр; 5 email switch И-мэйл сонордуулга; 6 security; ' +
        '7 fingerprint switch Хурууны хээгээр нэвтрэх; 8 qrcode switch QR кодоор нэвтрэх; 9 changepassword text Нууц үг солих',
      more: {
        cardaccount: icon('bell'),
        eshop: icon('bell'),
        email: icon('bell'),
        fingerprint: icon('bell'),
        qrcode: icon('fingerprint'),
        changepassword: icon('lock'),
      },
    },
    record(
      'bankinfo notif security cardaccount eshop email fingerprint qrcode changepassword',
      'БАНКНЫ МЭДЭЭЛЭЛ',
      'СОНОРДУУЛГА',
      'АЮУЛГҮЙ БАЙДАЛ',
      'Карт, данс',
    ),
  ),
  RequestDetail: formSample(
    {
      title: 'Хүсэлтийн дэлгэрэнгүй',
      widget: 'RequestDetail',
      fields:
        '1 gradientimagebackground gradientimagebackground; 2 image; 3 manumissionexcuse; 4 employeeName; 5 jobTitle; 6 propspect',
      more: { gradientimagebackground: { parampath: 'image' }, propspect: { isshow: '0' } },
    },
    record(
      'gradientimagebackground image propspect manumissionexcuse employeeName jobTitle',
      '',
      '',
      '',
      'Ээлжийн амралт',
      boss,
      job,
    ),
  ),
  ProductDetailCheck: formSample(
    {
      title: 'Product check',
      widget: 'BasketW',
      fields:
        '- detail group; 1 detail.productlistimage image; 2 detail.productlisttext; 3 detail.productlisttext2; ' +
        '4 detail.productlisttext3; 5 detail.productlisttext4; 6 detail.productlisttext5 text нийт; ' +
        '7 detail.productlistbutton button; 1 total text Нийт; 2 savebutton button Захиалга хийх',
      more: { detail: { dtlthemecode: 'DV_theme4' } },
    },
    {
      total: '412800',
      detail: Array.from({ length: 6 }, (_, index) => ({
        ...record('productlistimage productlisttext productlisttext2', 'goods/bottle-3', 'Ус «Хан», 0.5 л', '24'),
        ...record('productlisttext3 productlisttext4 productlistbutton', 'Ундаа', '1,200₮', '1'),
        ...(index % 3 < 2 && { productlisttext5: '28,800₮' }),
      })),
    },
  ),
  ProductDetail: formSample(
    {
      title: 'Product detail',
      widget: 'ProductDetailPos',
      fields:
        '1 discount; 2 photo image; 3 rating button; 4 title; 5 category; 6 saleprice; 7 price; 8 minuscount button; ' +
        '10 addbasket button Бараа засах; 11 addbasket button',
      more: { minuscount: { rendertype: 'counterButton', iconname: 'minus' }, '11 addbasket': icon('ellipsis-h') },
    },
    {
      ...record('discount photo title category', '-10%', 'goods/bottle-3', 'Ус «Хан», 0.5 л', 'Ундаа'),
      ...record('saleprice price count pluscount minuscount', '1,080₮', '1,200₮', 0),
    },
  ),
  AddProduct: formSample(
    {
      title: 'Add product',
      widget: 'AddProductW',
      fields:
        '1 helptext; 2 helpdescription; 3 contactassistant button Туслах ажилтантай холбоо барих; 4 closebtn button Хаах; ' +
        '5 productimagetitle; 6 productimages image; 7 productdetail; 8 productname input Бүтээгдэхүүний нэр; ' +
        '9 productprice input Үнэ; 10 additional input Нэмэлт мэдээлэл; 11 button button Хадгалах',
      more: { productprice: hint('Бүтээгдэхүүний үнэ'), additional: hint('Тайлбар...') },
      config: insert,
    },
    {
      ...record('helptext helpdescription', 'Үнийн дүнг яаж тавих вэ?', 'Нэгжийн үнийг НӨАТ-тай оруулна.'),
      ...record(
        'productname button productimagetitle productdetail',
        'Ус «Хан», 0.5 л',
        '',
        'Зураг',
        'Барааны мэдээлэл',
      ),
    },
  ),
  BPtheme25: formSample(
    {
      title: 'BEPE25',
      widget: 'BP_theme25',
      fields:
        '1 image image; 2 title; 3 profilePic image; 4 employeeName; 5 jobTitle; 6 bigimage image; 7 littlepic; 8 qrcode; ' +
        '9 productDetail text 3,200,000₮; 10 bigCounterButton button',
      more: { bigCounterButton: hint('Хадгалах') },
      config: insert,
    },
    {
      ...record('image profilePic littlepic qrcode bigCounterButton'),
      ...record('title employeeName jobTitle', 'Жилийн эцсийн тооллого', 'Болормаа', job),
      ...record('bigimage productDetail', 'goods/box-2', 'Зөөврийн компьютер'),
    },
  ),
  AddProductSuccess: formSample(
    {
      title: 'Add product success',
      widget: 'AddProductSuccessW',
      fields:
        '1 image image; 2 title; 3 description; - product group; 1 product.text; 2 product.image image; 3 product.text2',
      more: { product: { dtlthemecode: 'DV_theme15' } },
      config: insert,
    },
    {
      ...record('image title description', 'goods/box-2', 'Бараа нэмэгдлээ', 'Борлуулалтад гарахад бэлэн боллоо.'),
      product: copiesOf(4, record('text image text2', 'Ус «Хан», 0.5 л', 'goods/bottle-3', '24')),
    },
  ),
  Register2: formSample(
    {
      title: 'Register2 ',
      widget: 'RegisterPartnerW',
      fields:
        '1 generalinfo; 2 companycheckbox checkbox Байгууллага; 3 personcheckbox checkbox Хувь хүн; 4 searchcode input Бүлэг; ' +
        '5 searchname input; 6 code input Код; 7 lastname input Овог; 8 firstname input Нэр; 9 register input Регистрийн дугаар; ' +
        '10 lastname input Овог; 11 nuat checkbox НӨАТ төлөгч эсэх; 12 cityprovince combo Xот/Aймаг; 13 district combo Дүүрэг/Cум; ' +
        '14 horoo combo Хороо/Баг; 15 more input Дэлгэрэнгүй хаяг; 16 email input Имэйл хаяг; 17 phone1 input Утасны дугаар 1; ' +
        '18 phone2 input Утасны дугаар 2; 19 contractnumber input Гэрээний дугаар; 20 male checkbox Эрэгтэй; ' +
        '21 female checkbox Эмэгтэй; 22 birthday date Төрсөн огноо; 23 button button Хадгалах',
      more: {
        ...labelled('generalinfo', 'companycheckbox', 'personcheckbox', 'nuat', 'male', 'female'),
        searchcode: { ...yes, ...hint('Код') },
        searchname: hint('Нэр'),
        more: hint('Дэлгэрэнгүй'),
        email: hint('Имэйл'),
        phone1: hint('Утасны дугаар'),
        phone2: hint('Утасны дугаар'),
        contractnumber: hint('Гэрээний дугаар'),
      },
      config: insert,
    },
    { generalinfo: 'Ерөнхий мэдээлэл' },
  ),
  Contact: formSample(
    {
      title: 'Contact /Process/',
      widget: 'ContactW',
      fields:
        '1 contactimage image; 2 contacttext text Хаяг; 3 contacttext2 text Утас; 4 contacttext3 text Утас2; ' +
        '5 contacttext4 text Факс; 6 contacttext5 text Вэб хаяг',
    },
    {
      ...record('contactimage contacttext', 'news/1', 'Сүхбаатар дүүрэг, 8-р хороо, Их сургуулийн гудамж 14'),
      ...record(
        'contacttext2 contacttext3 contacttext4 contacttext5',
        '7711 2233',
        '9911 2233',
        'info@altangobi.mn',
        'altangobi.mn',
      ),
    },
  ),
  ForgetPassword: formSample(
    {
      title: 'ForgetPassword /Process/',
      widget: 'ForgetPasswordW',
      fields:
        '1 forgetpasswordinput description; 2 forgetpasswordinput2 description; 3 forgetpasswordinput3 description; ' +
        '4 forgetpasswordbtn button Хадгалах',
      more: {
        forgetpasswordinput: hint('Хуучин нууц үг'),
        forgetpasswordinput2: hint('Шинэ нууц үг'),
        forgetpasswordinput3: hint('Шинэ нууц үг давт'),
      },
    },
    record('forgetpasswordinput forgetpasswordinput2 forgetpasswordinput3 forgetpasswordbtn'),
  ),
  Modules: formSample(
    {
      title: 'Модулиуд',
      widget: 'DefaultW',
      fields:
        '- paymenttype group Төлбөрийн хэлбэрүүд; 1 paymenttype.chart chart; 2 paymenttype.charttext1; ' +
        '- link group Хурдан холбоос; 1 link.image image; 2 link.text1',
      more: { paymenttype: { dtlthemecode: 'DV_theme25' }, link: { dtlthemecode: 'DV_theme18' } },
    },
    {
      paymenttype: sampleRows('chart charttext1', ['52', 'Карт'], ['31', 'Шилжүүлэг'], ['17', 'Бэлэн']),
      link: Array.from({ length: 12 }, (_, index) => ({
        image: 'goods/box-2',
        text1: ['Борлуулалт', 'Агуулах', 'Хүний нөөц', 'Санхүү'][index % 4],
      })),
    },
  ),
  Profile: formSample(
    {
      title: 'Profile /Process/',
      widget: 'ProfileW1',
      fields:
        '1 profileimage image; 2 profileimage2 image; 3 profiletext; 4 profiletext2 text Миний оноо; 5 profiletext3; ' +
        '6 profiletext4 text Миний оноо; 7 profiletext5 text Дансны үлдэгдэл; 8 profiletext6; ' +
        '9 profiletext7 text Регистрийн дугаар; 10 profiletext8 text Гар утасны дугаар; 11 profiletext9 text И-мэйл хаяг; ' +
        '12 profileeditbtn button Анкет засах; 13 profileenotif switch Үндсэн сонордуулга; ' +
        '14 profilemailnotif switch И-Мэйл сонордуулга; 15 profilefinger switch Хурууны хээгээр нэвтрэх; ' +
        '16 profilepassword text Нууц үг солих',
      more: {
        profiletext7: icon('phone'),
        profiletext8: icon('phone'),
        profiletext9: icon('mail-bulk'),
        profileenotif: icon('bell'),
        profilemailnotif: icon('bell'),
        profilefinger: icon('fingerprint'),
        profilepassword: icon('lock'),
      },
    },
    {
      ...record('profileimage profileimage2 profiletext profiletext2', cover, 'people/3', boss, '10118'),
      ...record('profiletext3 profiletext4 profiletext5', '640', '1,180', '250,000₮'),
      ...record('profiletext7 profiletext8 profiletext9', 'УБ90112233', '9911 2233', 'bolormaa@altangobi.mn'),
    },
  ),
  Register: formSample(
    {
      title: 'Бүртгүүлэх хэсэг',
      widget: { bodyStyle: RegisterW3.bodyStyle },
      fields:
        '1 headertext; 2 lastname input Овог; 3 firstname input Нэр; 4 phone input Утас; 5 email input И-Мэйл; ' +
        '6 password1 input Нууц үг; 7 password2 input Нууц үг давтах; 8 button button Бүртгүүлэх',
    },
    record('headertext firstname lastname phone email password1 password2', 'Бүртгүүлэх'),
  ),
  FeedBack: formSample(
    {
      title: 'FeedBack /Process/',
      widget: 'FeedbackW1',
      fields: '1 feedbackpicker1 combo; 2 feedbackpicker2 combo; 3 feedbackpicker3 combo; 4 feedbackinput input',
      more: { feedbackinput: hint('Тайлбар') },
    },
    record('feedbackpicker1 feedbackpicker2 feedbackpicker3 feedbackinput'),
  ),
  LandingPage: formSample(
    {
      title: 'Нүүр',
      widget: 'GreetingTextW',
      fields:
        '1 emoji image; 2 greeting; 3 description; - link group Хурдан холбоос; 1 link.image image; 2 link.text; ' +
        '- news group Мэдээ мэдээлэл; 1 news.image image; 2 news.date; 3 news.title',
      more: { link: { dtlthemecode: 'DV_theme18' }, news: { dtlthemecode: 'DV_theme19' } },
    },
    {
      ...record(
        'emoji greeting description',
        'people/3',
        'Өглөөний мэнд, Болормаа',
        'Өнөөдөр 3 уулзалт, 12 захиалга байна.',
      ),
      link: ['Борлуулалт', 'Агуулах', 'Хүний нөөц', 'Санхүү'].map((text) => ({ image: 'goods/box-2', text })),
      news: sampleRows(
        'image date title',
        ['news/1', '2026.12.23', 'Дархан салбар нээгдлээ'],
        ['news/2', '2026.12.21', 'Шинэ жилийн ажлын хуваарь'],
        ['news/4', '2026.12.18', 'Жилийн эцсийн тооллого эхэллээ'],
      ),
    },
  ),
})
