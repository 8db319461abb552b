export interface Country {
  code: string;
  /** Chinese name, as questions have it. */
  name: string;
  english: string;
  /** Chinese and local names. */
  cities: [string, string][];
  ports: string[];
  phone: string;
  /** Parts of company names. */
  names: string[];
  trades: string[];
  forms: string[];
  firstNames: string[];
  lastNames: string[];
  /** What a seller should know about the market. */
  note: string;
}

const country = (
  code: string,
  name: string,
  english: string,
  phone: string,
  cities: [string, string][],
  parts: [names: string, trades: string, forms: string, firstNames: string, lastNames: string],
  ports: string,
  note: string,
): Country => {
  const [names, trades, forms, firstNames, lastNames] = parts.map(part => part.split(', '));
  if (!names || !trades || !forms || !firstNames || !lastNames) throw new Error(`${english} is incomplete`);
  return {
    code,
    name,
    english,
    phone,
    cities,
    ports: ports.split(', '),
    names,
    trades,
    forms,
    firstNames,
    lastNames,
    note,
  };
};

export const COUNTRIES: Country[] = [
  country(
    'DE',
    '德国',
    'Germany',
    '+49 40',
    [
      ['汉堡', 'Hamburg'],
      ['杜塞尔多夫', 'Düsseldorf'],
      ['斯图加特', 'Stuttgart'],
      ['莱比锡', 'Leipzig'],
    ],
    [
      'Nordwind, Elbquell, Falkenau, Silberbach, Lindtal, Steinbrügg, Hohenfurt, Rheinwarte, Ostermoor, Tannenried, Weserkamp, Morgenfeld',
      'Armaturen, Ventiltechnik, Industrietechnik, Rohrleitungsbau, Fluidtechnik, Anlagenbedarf',
      'GmbH, GmbH & Co. KG, AG',
      'Katrin, Jürgen, Sabine, Markus, Anja, Stefan, Heike, Tobias',
      'Brandt, Kessler, Vogt, Lindner, Hartwig, Seidel, Krüger, Albrecht',
    ],
    'Hamburg, Bremerhaven',
    '看重 DIN/EN 标准、3.1 材质证书和交期稳定，首单多从小批量样品开始，付款习惯为 30 天账期。',
  ),
  country(
    'IT',
    '意大利',
    'Italy',
    '+39 02',
    [
      ['米兰', 'Milano'],
      ['贝加莫', 'Bergamo'],
      ['热那亚', 'Genova'],
    ],
    [
      'Valdoro, Pontenovo, Altamarea, Montechiaro, Ferrobianco, Lagoscuro, Rivaforte, Collesanto, Acquaviva Nord, Torrelunga',
      'Valvole, Rubinetterie, Impianti, Forniture Industriali, Fluid Control',
      'S.r.l., S.p.A.',
      'Giulia, Marco, Francesca, Luca, Elena, Paolo, Chiara, Andrea',
      'Ferretti, Galli, Moretti, Rinaldi, Barone, Colombo, Villa, Serra',
    ],
    'Genova, La Spezia',
    '本地阀门制造强，机会在中低压标准品的贴牌与补充采购，对外观和表面处理要求高。',
  ),
  country(
    'US',
    '美国',
    'United States',
    '+1 713',
    [
      ['休斯敦', 'Houston'],
      ['塔尔萨', 'Tulsa'],
      ['克利夫兰', 'Cleveland'],
      ['洛杉矶', 'Los Angeles'],
    ],
    [
      'Prairie Gate, Bluewater Ridge, Ironwood, Lone Cedar, Copperfield, Great Basin, Redstone Creek, Gulf Lantern, Northfork, Silver Mesa, Oakhaven, Canyon Point',
      'Valve & Fitting, Flow Control, Industrial Supply, Process Equipment, Pipe & Valve',
      'Inc., LLC, Co.',
      'Jennifer, Michael, Karen, David, Laura, Brian, Megan, Scott',
      'Whitaker, Collins, Harding, Bennett, Mercer, Dalton, Hayes, Sutton',
    ],
    'Houston, Long Beach, Savannah',
    '关注 API 600/608/609 认证与加征关税后的到岸价，分销商要求本地库存和责任险。',
  ),
  country(
    'SA',
    '沙特阿拉伯',
    'Saudi Arabia',
    '+966 13',
    [
      ['达曼', 'Dammam'],
      ['朱拜勒', 'Jubail'],
      ['利雅得', 'Riyadh'],
    ],
    [
      'Rimal Al Sharq, Wadi Al Noor, Najd Horizon, Al Murjan Gulf, Dar Al Sahab, Qasr Al Bahr, Rawabi East, Al Fanar Desert, Sadu Line, Tuwaiq Gate',
      'Industrial Supplies, Valves Trading, Oilfield Services, Contracting, Water Technologies',
      'Co. Ltd., Est., Trading Co.',
      'Faisal, Khalid, Noura, Omar, Abdullah, Huda, Yousef, Majed',
      'Al-Harbi, Al-Otaibi, Al-Qahtani, Al-Zahrani, Al-Shammari, Al-Dosari',
    ],
    'Dammam, Jeddah',
    '项目型采购为主，需要 SABER 认证和业主供应商名录（AVL），本地代理能明显缩短准入周期。',
  ),
  country(
    'AE',
    '阿联酋',
    'United Arab Emirates',
    '+971 4',
    [
      ['迪拜', 'Dubai'],
      ['沙迦', 'Sharjah'],
      ['阿布扎比', 'Abu Dhabi'],
    ],
    [
      'Marsa Blue, Palm Delta, Falcon Dune, Creekside, Pearl Dhow, Oasis Ridge, Khor Vista, Amber Gulf, Sand Harbor, Liwa Star',
      'Valves Trading, Marine Supplies, Pipeline Equipment, Building Materials, General Trading',
      'FZE, LLC, FZCO',
      'Rashid, Priya, Hassan, Mariam, Imran, Layla, Samir, Deepa',
      'Al Mansoori, Nair, Rahman, Al Suwaidi, Kapoor, Haddad, Siddiqui',
    ],
    'Jebel Ali, Khalifa Port',
    '转口贸易发达，一个客户往往覆盖海湾和东非，价格敏感，但下单快、复购频繁。',
  ),
  country(
    'VN',
    '越南',
    'Vietnam',
    '+84 28',
    [
      ['胡志明市', 'Ho Chi Minh City'],
      ['海防', 'Hai Phong'],
      ['河内', 'Ha Noi'],
    ],
    [
      'Song Lam, Sao Bien, Dai Phong, Hoang Long Bac, Phu Thinh, Truong Son Xanh, Minh Hai, An Khang Viet, Thanh Cong Nam, Tan Lap',
      'Industrial Equipment, Valve Import, Water Engineering, Mechanical Trading, Technical Services',
      'Co., Ltd., JSC',
      'Linh, Minh, Thao, Duc, Huong, Tuan, Lan, Quang',
      'Nguyen, Tran, Pham, Hoang, Vo, Dang, Bui',
    ],
    'Cat Lai, Hai Phong',
    '工业园区和水厂建设带动需求，RCEP 原产地证可免关税，客户习惯先看样再谈价。',
  ),
  country(
    'ID',
    '印度尼西亚',
    'Indonesia',
    '+62 21',
    [
      ['雅加达', 'Jakarta'],
      ['泗水', 'Surabaya'],
      ['巴淡', 'Batam'],
    ],
    [
      'Sinar Laut, Bintang Rimba, Gunung Perak, Mitra Samudra, Karya Nusa, Tirta Abadi Jaya, Cahaya Borneo, Anugerah Selat, Surya Katulistiwa',
      'Teknik, Valve Indonesia, Industri Makmur, Perkasa, Engineering',
      'PT, CV',
      'Dewi, Budi, Siti, Agus, Rina, Hendra, Putri, Yusuf',
      'Santoso, Wijaya, Hartono, Lestari, Kusuma, Pratama, Nugroho',
    ],
    'Tanjung Priok, Tanjung Perak',
    '镍矿冶炼和电厂项目集中，部分品类需要 SNI 认证，付款建议用信用证或高比例预付。',
  ),
  country(
    'IN',
    '印度',
    'India',
    '+91 22',
    [
      ['孟买', 'Mumbai'],
      ['艾哈迈达巴德', 'Ahmedabad'],
      ['金奈', 'Chennai'],
    ],
    [
      'Suryodaya, Neelkamal, Vindhya, Godavari Line, Ashwamegh, Sahyadri Peak, Trishul Bay, Kaveri Stone, Himadri, Panchvati',
      'Valves, Flow Systems, Engineering Works, Process Industries, Pipe Fittings',
      'Pvt. Ltd., Ltd.',
      'Anita, Rajesh, Kavita, Sanjay, Pooja, Vikram, Neha, Arun',
      'Mehta, Iyer, Deshmukh, Kulkarni, Shah, Menon, Joshi',
    ],
    'Nhava Sheva, Mundra',
    '本土产能大，机会在特种材质和大口径产品；注意 BIS 强制认证和报关资料的一致性。',
  ),
  country(
    'BR',
    '巴西',
    'Brazil',
    '+55 11',
    [
      ['圣保罗', 'São Paulo'],
      ['贝洛奥里藏特', 'Belo Horizonte'],
      ['里约热内卢', 'Rio de Janeiro'],
    ],
    [
      'Serra Azul, Rio Manso, Pedra Alta, Campo Largo Sul, Mar Aberto, Ipê Dourado, Vale Norte, Boa Maré, Jacarandá',
      'Válvulas, Equipamentos Industriais, Conexões, Saneamento, Automação',
      'Ltda., S.A.',
      'Fernanda, Rafael, Camila, Thiago, Juliana, Bruno, Patrícia, Diego',
      'Carvalho, Nogueira, Teixeira, Barros, Moraes, Pacheco, Farias',
    ],
    'Santos, Rio de Janeiro',
    '进口税费叠加后到岸价约为 FOB 的 1.6 倍，报价时主动给出税费测算会更有说服力。',
  ),
  country(
    'MX',
    '墨西哥',
    'Mexico',
    '+52 81',
    [
      ['蒙特雷', 'Monterrey'],
      ['墨西哥城', 'Ciudad de México'],
      ['克雷塔罗', 'Querétaro'],
    ],
    [
      'Sierra Clara, Agua Prieta Norte, Cerro Hondo, Nopal Real, Mesa Grande, Bahía Serena, Río Bravo Sur, Cantera Roja',
      'Válvulas y Conexiones, Suministros Industriales, Control de Fluidos, Ingeniería',
      'S.A. de C.V., S. de R.L.',
      'Alejandra, Carlos, Mariana, Jorge, Daniela, Ricardo, Sofía, Héctor',
      'Villarreal, Cantú, Treviño, Salinas, Robles, Aguilar, Garza',
    ],
    'Manzanillo, Veracruz',
    '近岸制造带来新厂房管线需求，客户常要求西班牙语说明书和 NOM 相关文件。',
  ),
  country(
    'TR',
    '土耳其',
    'Turkey',
    '+90 212',
    [
      ['伊斯坦布尔', 'İstanbul'],
      ['伊兹密尔', 'İzmir'],
      ['科尼亚', 'Konya'],
    ],
    [
      'Mavi Deniz, Altın Köprü, Kızıltaş, Yeni Ufuk, Karaağaç, Boğaz Yolu, Akçay Kuzey, Demirhan',
      'Vana, Endüstriyel Ürünler, Tesisat, Makina, Akışkan Kontrol',
      'A.Ş., Ltd. Şti.',
      'Elif, Mehmet, Zeynep, Murat, Ayşe, Emre, Selin, Burak',
      'Aydın, Yıldız, Koç Demir, Şahin, Arslan, Polat, Özkan',
    ],
    'Ambarlı, Mersin',
    '既是采购方也是转口枢纽，汇率波动大，报价有效期建议控制在 7 天以内。',
  ),
  country(
    'PL',
    '波兰',
    'Poland',
    '+48 22',
    [
      ['华沙', 'Warszawa'],
      ['格但斯克', 'Gdańsk'],
      ['卡托维兹', 'Katowice'],
    ],
    [
      'Bursztyn Morze, Zielony Dwór, Stalowa Góra, Orli Staw, Nowy Brzeg, Srebrna Woda, Wisła Port',
      'Armatura, Technika Przemysłowa, Instalacje, Zawory, Hurtownia Techniczna',
      'Sp. z o.o., S.A.',
      'Anna, Piotr, Magdalena, Tomasz, Joanna, Marcin, Agnieszka',
      'Kowalczyk, Zieliński, Wójcik, Mazur, Krawczyk, Dudek',
    ],
    'Gdańsk, Gdynia',
    '供热管网改造持续释放需求，分销商普遍要求 CE/PED 文件和波兰语标签。',
  ),
  country(
    'ZA',
    '南非',
    'South Africa',
    '+27 11',
    [
      ['约翰内斯堡', 'Johannesburg'],
      ['德班', 'Durban'],
      ['开普敦', 'Cape Town'],
    ],
    [
      'Karoo Ridge, Blue Crane, Umhlanga Bay, Highveld Star, Baobab Gate, Kingfisher Point, Red Acacia',
      'Valves, Mining Supplies, Flow Solutions, Industrial, Pump & Valve',
      '(Pty) Ltd',
      'Thandi, Johan, Lerato, Pieter, Naledi, Sipho, Chantal',
      'van der Berg, Dlamini, Nkosi, Botha, Mokoena, Naidoo, Pretorius',
    ],
    'Durban, Cape Town',
    '矿山和供水修复是主力需求，刀闸阀与衬胶阀利润较好，注意 SABS 标准。',
  ),
  country(
    'AU',
    '澳大利亚',
    'Australia',
    '+61 8',
    [
      ['珀斯', 'Perth'],
      ['布里斯班', 'Brisbane'],
      ['墨尔本', 'Melbourne'],
    ],
    [
      'Coral Gum, Banksia Range, Wattle Creek, Southern Quoll, Ironbark Bay, Redgum Flat, Swan Estuary',
      'Valves, Process Equipment, Mining Services, Water Products, Flow Control',
      'Pty Ltd',
      'Emma, Jack, Olivia, Liam, Chloe, Noah, Grace',
      'Thornton, Gallagher, Reid, Fletcher, McKay, Donovan',
    ],
    'Fremantle, Brisbane, Melbourne',
    '饮用水产品必须有 WaterMark 认证，中澳自贸协定下关税为零，客户重视售后响应。',
  ),
  country(
    'ES',
    '西班牙',
    'Spain',
    '+34 93',
    [
      ['巴塞罗那', 'Barcelona'],
      ['瓦伦西亚', 'Valencia'],
      ['毕尔巴鄂', 'Bilbao'],
    ],
    [
      'Montealba, Riosol, Costa Brisa, Valleverde, Puertollano Sur, Sierra Luz, Torrenueva, Marenostra, Campo Claro, Piedralta',
      'Válvulas, Suministros Industriales, Ingeniería, Fluidos, Instalaciones',
      'S.L., S.A.',
      'Lucía, Javier, Carmen, Pablo, Marta, Diego, Elena, Sergio',
      'García, Navarro, Molina, Serrano, Ortega, Vidal, Campos, Iglesias',
    ],
    'Barcelona, Valencia, Algeciras',
    '分销商重视西语资料和本地售后，8 月普遍休假，付款账期多为 60 天。',
  ),
  country(
    'BD',
    '孟加拉国',
    'Bangladesh',
    '+880 2',
    [
      ['达卡', 'Dhaka'],
      ['吉大港', 'Chattogram'],
    ],
    [
      'Padma Line, Meghna Star, Shapla, Sundar Bay, Karnaphuli, Sonali Gate, Jamuna Field, Surma Valley',
      'Engineering, Industrial Trading, Machinery, Enterprise',
      'Ltd., Co.',
      'Farhana, Rahim, Nasrin, Tanvir, Sadia, Imran',
      'Hossain, Chowdhury, Akter, Islam, Sarkar, Khan',
    ],
    'Chattogram, Mongla',
    '进口以信用证为主，开证周期长；加工出口企业可享免税进口，报关资料必须与信用证完全一致。',
  ),
];

const ALIASES: Record<string, string> = {
  沙特: 'SA',
  迪拜: 'AE',
  印尼: 'ID',
  南美: 'BR',
  澳洲: 'AU',
  中东: 'SA',
  东南亚: 'VN',
  欧洲: 'DE',
  北美: 'US',
  非洲: 'ZA',
};

/** The country that a question names. */
export function findCountry(text: string): Country | undefined {
  // "印度尼西亚" holds "印度": the longer name wins.
  const lowerText = text.toLowerCase();
  const named = COUNTRIES.filter(
    row => text.includes(row.name) || lowerText.includes(row.english.toLowerCase()),
  );
  const longest = named.toSorted((a, b) => b.name.length - a.name.length)[0];
  const alias = Object.keys(ALIASES).find(key => text.includes(key));
  return longest ?? COUNTRIES.find(row => alias && row.code === ALIASES[alias]);
}

export function countryByCode(code: string): Country {
  const found = COUNTRIES.find(row => row.code === code);
  if (!found) throw new Error(`Unknown country ${code}`);
  return found;
}
